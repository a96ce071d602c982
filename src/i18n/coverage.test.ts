import { describe, expect, it } from 'vitest';
import { read } from './catalogFiles';
import { parseMessage } from './message';

/**
 * What each language holds beside English. A text that it lacks shows in English: the gaps below are the ones that were
 * chosen, by the whole key or its beginning. Every other English text must be there.
 */
const NEWS_OF_LATER_VERSIONS = ['news:3-3-0.', 'news:3-4-0.'];
const CHANGED_LISTING_MAIL = ['server:emails.changeLfpType.'];

const under = (group: string, names: string) => names.split(' ').map(name => group + name);

const GAPS: Record<string, string[]> = {
  de: [
    'guides:',
    'shared:tutorial.',
    'shared:common.or',
    ...NEWS_OF_LATER_VERSIONS,
    ...CHANGED_LISTING_MAIL,
    ...under(
      'shared:errors.',
      'auth/email-already-in-use zund/usernameTaken zund/notAllowed zund/numberInUse zund/numberRecentUse zund/numberRecentUserChange zund/otherCredentials',
    ),
    ...under('client:user.edit.', 'createPassword removeAvatar servicesUsedToAuth'),
    ...under('client:lookingForPlayers.', 'edit.listedAsLfp edit.limitReached'),
    ...under('client:lookingForPlayers.invite.', 'youCanList campaignIsListed'),
    'client:chatList.askingToJoin.yourRequestWas',
    'client:chat.editingMessage',
    ...under(
      'client:chat.message.',
      'errorProcessingMessage cancelEdit cancelDelete editMessage deleteMessage deleteMemberMessage confirmDeleteMessageTitle confirmDeleteMessageDesc deleteOwnerMessage deleteSelfMessage editPermissionWarning',
    ),
    'client:constraints.propertySameRef',
    ...under(
      'client:campaign.',
      'settings.showCharacterNameTitle settings.showRollResultInChat settings.showRollResultInChatDescription charactersList.emptyText membersList.coGM membersList.owner',
    ),
    ...under(
      'client:sheetTemplate.',
      'useDnDExample emptyFooterTitle edit.fieldRef edit.fieldRefDescription',
    ),
    'client:rolls.success',
    'client:mainMenu.home',
    ...under('client:auth.initialSetup.', 'nicknameDesc usernameDesc'),
    ...under(
      'client:welcome.',
      'welcomeToZund askedToJoinDesc starterCampaignsTitle starterCampaignsDesc discoverCampaignsDesc ZundAcademy ZundAcademyDesc seeMoreTips exploreMoreCampaigns endTutorial',
    ),
    ...under(
      'client:report.',
      'walkthrough.reportHow subTypes.sexualHarassment subTypes.privateInfo subTypes.violentThreats',
    ),
  ],
  es: [],
  'es-AR': [],
  it: [],
  'pt-BR': [],
  ru: [],
};

/** The branches of a text's choices, where they differ from the English ones. */
const CO_GM = under('client:chat.systemMessages.', 'makeCoGM dismissCoGM');
const NO_CHOICE = Object.fromEntries(CO_GM.map(key => [key, '']));
const BY_ACTOR = Object.fromEntries(
  under(
    'client:chat.systemMessages.',
    'campaignCreated campaignDeleted memberAdded memberRemoved memberLeft joinedViaLink campaignNameUpdated campaignAvatarUpdated pinnedMessageUpdated pinnedMessageCleared',
  ).map(key => [key, 'actorWho select you other']),
);
/** Whoever is added or removed stands before the verb when it is the reader. */
const SPANISH = {
  ...BY_ACTOR,
  'client:chat.systemMessages.memberAdded': 'targetWho select you other',
  'client:chat.systemMessages.memberRemoved': 'targetWho select you other',
};
const RUSSIAN_COUNT = 'plural one few many =1 other';

const FORMS: Record<string, Record<string, string>> = {
  de: NO_CHOICE,
  es: SPANISH,
  'es-AR': SPANISH,
  'pt-BR': NO_CHOICE,
  it: BY_ACTOR,
  ru: {
    ...NO_CHOICE,
    'client:chat.membersOnline': '',
    'client:chat.systemMessages.unreadMessages': `unreadCount ${RUSSIAN_COUNT}`,
    'client:chat.scrollToPresent.newMessages': `unreadCount ${RUSSIAN_COUNT}`,
    'client:rolls.success': `count ${RUSSIAN_COUNT}`,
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

const getForms = (text: string, language: string) =>
  parseMessage({ text, language })
    .getAst()
    .flatMap(element =>
      'options' in element
        ? `${element.value} ${'pluralType' in element ? 'plural' : 'select'} ${Object.keys(element.options).join(' ')}`
        : [],
    )
    .join(', ');

const english = read('en');
const toEnglishKey = (key: string) => key.replace('server:AppStores.', 'server:appStores.');

describe.each(Object.keys(GAPS))('%s', language => {
  const texts = new Map([...read(language)].map(([key, text]) => [toEnglishKey(key), text]));
  const isGap = (key: string) =>
    GAPS[language]!.some(gap => key === gap || (/[.:]$/.test(gap) && key.startsWith(gap)));

  it('holds every English text but its chosen gaps', () => {
    const keys = [...english.keys()];
    expect(keys.filter(key => !isGap(key) && !texts.has(key))).toEqual([]);
    expect(keys.filter(key => isGap(key) && texts.has(key))).toEqual([]);
    expect(GAPS[language]!.filter(gap => !keys.some(key => key.startsWith(gap)))).toEqual([]);
  });

  it('chooses between the forms that its grammar needs', () => {
    const faults = [...texts].flatMap(([key, text]) => {
      const expected = FORMS[language]?.[key] ?? getForms(english.get(key) ?? '', 'en');
      const forms = getForms(text, language);
      return forms === expected ? [] : `${key}: "${forms}" and not "${expected}"`;
    });
    expect(faults).toEqual([]);
  });
});
