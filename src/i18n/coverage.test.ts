import { describe, expect, it } from 'vitest';
import { read } from './catalogFiles';
import { parseMessage } from './message';

/** The forms of a number, where they differ from the English ones. */
const RUSSIAN_COUNT = 'plural one few many =1 other';

const PLURALS: Record<string, Record<string, string>> = {
  ru: {
    'client:chat.membersOnline': '',
    'client:chat.systemMessages.unreadMessages': `unreadCount ${RUSSIAN_COUNT}`,
    'client:chat.scrollToPresent.newMessages': `unreadCount ${RUSSIAN_COUNT}`,
    'client:rolls.success': `count ${RUSSIAN_COUNT}`,
    'client:rolls.outcomes.successes': `count ${RUSSIAN_COUNT}`,
    'client:warriors.warriors': `count ${RUSSIAN_COUNT}`,
    'client:settings.phoneNumber.removeMessage': 'periodDays plural one other',
    'client:settings.phoneNumber.changeEveryDays': 'count plural one few other',
    'client:lookingForPlayers.edit.unlistCampaignDetails': 'hours plural one few other',
    'client:lookingForPlayers.cancelRequest.message': 'hours plural one few many other',
    'client:lookingForPlayers.askToJoin.atjLimitReached': 'maxAtj plural one other',
    'client:campaign.settings.reachedLfpLimit': 'limit plural one few other',
    'client:campaign.settings.reachedPlayersLimit': 'limit plural one few other',
    'client:campaign.namedCharacters.onlyTheLastAreStored': 'namedCharsPerCampaign plural one few other',
    'client:moderationWarnings.actions.banLFP': 'timeout plural one other',
  },
};

type Element = ReturnType<ReturnType<typeof parseMessage>['getAst']>[number];

/** Those within others too. */
const getChoices = (elements: Element[]): string[] =>
  elements.flatMap(element => {
    if (!('options' in element)) return [];
    const kind = 'pluralType' in element ? 'plural' : 'select';
    const inner = Object.values(element.options).flatMap(({ value }) => getChoices(value));
    return [`${element.value} ${kind} ${Object.keys(element.options).join(' ')}`, ...inner];
  });

/** A language needs its own forms of a number; whether it tells the reader from others by a choice is up to it. */
const getPlurals = (text: string, language: string) =>
  getChoices(parseMessage({ text, language }).getAst())
    .filter(choice => !/^(actor|target)Who select you other$/.test(choice))
    .join(', ');

const english = read('en');
const toEnglishKey = (key: string) => key.replace('server:AppStores.', 'server:appStores.');

describe.each(['de', 'es', 'es-AR', 'it', 'pt-BR', 'ru'])('%s', language => {
  const texts = new Map([...read(language)].map(([key, text]) => [toEnglishKey(key), text]));

  it('holds every English text', () => {
    expect([...english.keys()].filter(key => !texts.has(key))).toEqual([]);
  });

  it('chooses between the forms that its grammar needs', () => {
    const faults = [...texts].flatMap(([key, text]) => {
      const expected = PLURALS[language]?.[key] ?? getPlurals(english.get(key) ?? '', 'en');
      const forms = getPlurals(text, language);
      return forms === expected ? [] : `${key}: "${forms}" and not "${expected}"`;
    });
    expect(faults).toEqual([]);
  });
});
