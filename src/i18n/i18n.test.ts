import { createElement, isValidElement } from 'react';
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { wait } from '../core/wait';
import { i18n as app } from '.';
import type { CatalogIndex } from './catalog';
import { createI18n } from './createI18n';
import dates, { getEnglishFormats } from './dates';
import { humanizeDuration } from './durations';
import type { TextKey } from './keys';
import { findLanguage, LANGUAGES } from './languages';
import { formatMessage } from './message';
import { PluralRules } from './pluralRules';
import { translate } from './server';

const withCatalog = (id: string, index: CatalogIndex) => ({
  ...LANGUAGES,
  [id]: { ...LANGUAGES[id]!, translationFileLoader: async () => index },
});
const waitFor = async (check: () => boolean) => {
  while (!check()) await wait(1);
};
const start = async (options: Parameters<typeof createI18n>[0], lng?: string) => {
  const i18n = createI18n(options);
  onTestFinished(async () => {
    // Dates come after the texts: late ones would be those of the next test.
    await waitFor(() => dates.locale() === LANGUAGES[i18n.resolvedLanguage ?? 'en']?.dateLocaleName);
    dates.locale('en');
  });
  await i18n.init({ lng });
  return i18n;
};

describe('t', () => {
  it("lets users' own texts pass unchanged", async () => {
    const { t } = await start({});
    const texts = [
      '10:30',
      'gm:hi',
      'ok:)',
      'common',
      'common.ok',
      'shared:common',
      'shared:common.ok.constructor',
    ];
    const written = [...texts, "It's '{that}' [[user]]", 'shared:constructor.name', 'client:', ''];
    for (const text of written) expect(t(text as TextKey, { that: 'x', user: 'y' })).toBe(text);
    expect(createI18n().t('shared:common.ok')).toBe('shared:common.ok'); // before it has started
  });

  it('chooses branches and leaves tags and values alone', async () => {
    const { t } = await start({});
    expect(t('shared:errors.auth/invalid-email')).toBe('Invalid e-mail address');
    expect(t('client:chat.membersOnline', { onlineCount: 1 })).toBe('1 other member online');
    expect(t('client:chat.membersOnline', { onlineCount: 3 })).toBe('3 other members online');
    expect(t('client:rolls.success', { count: 0 })).toBe('0 successes');
    expect(t('client:chat.delete.title', { name: '<b>{x}</b> [[y]]' })).toBe('Delete "<b>{x}</b> [[y]]"?');
    expect(t('client:diceSpecification.explodingDice.description')).toContain('<code>3d6!>4</code>');
    expect(t('client:template.appVersion.version')).toBe('Version: ');
  });

  it('ends no line within the word "e-mail"', async () => {
    const { t } = await start({}, 'de');
    expect(t('client:auth.forgotPassword.instructions')).toMatch(/E\u2011Mail-Adresse.* E\u2011Mail,/);
    expect(t('client:auth.verifyEmail.youNeedToWait', { timer: '' })).toContain('E\u2011Mail');
    // By the names of buttons and fields people and programs look for them.
    expect(t('client:auth.login.signUpUsingEmail')).toBe('MIT E-MAIL REGISTRIEREN');
  });

  it('puts components into slots', async () => {
    const { t } = await start({});
    const user = createElement('b');
    const parts = t('client:chat.newContact', { user }) as unknown[];
    expect(parts.map(part => (isValidElement(part) ? part.type : typeof part))).toEqual([
      'string',
      'b',
      'string',
    ]);
    const promoted = { target: user, targetWho: 'you' };
    expect(t('client:chat.systemMessages.makeCoGM', promoted)).toEqual([
      expect.anything(),
      ' ARE NOW A CO-GM',
    ]);
    expect(t('client:chat.systemMessages.memberLeft', { actor: '' })).toBe(' LEFT');
    expect(t('client:sheetTemplate.edit.useExpressionDescription', { char: ':' })).toContain(
      'typing : (colon)',
    );
    // a name that looks like a slot is a name
    const renamed = { actor: user, message: '[[actor]]' };
    expect(t('client:chat.systemMessages.campaignNameUpdated', renamed)).toEqual([
      expect.anything(),
      ' CHANGED THE CAMPAIGN NAME TO "[[actor]]"',
    ]);
  });
});

describe('the language', () => {
  it.each([
    ['pt-BR', 'pt-br', 'Sim'],
    ['pt-AO', 'en', 'Yes'],
    ['de-AT', 'de', 'Ja'],
    ['fr-FR', 'en', 'Yes'],
  ])('%s of the device gives the dates of "%s", as its texts do', async (tag, dateName, yes) => {
    const languages = withCatalog('pt-BR', { shared: { common: { yes: 'Sim' } } });
    dates.locale('en');
    const i18n = await start({ languages, getDeviceLocales: () => [tag, 'it'] });
    await waitFor(() => dates.locale() === dateName);
    expect(i18n.t('shared:common.yes')).toBe(yes);
    // What a translation lacks is fetched when it is first missed.
    await waitFor(() => i18n.t('shared:common.ok') === 'OK');
  });

  it('is that of durations too', async () => {
    onTestFinished(() => app.close());
    const hours: string[] = [];
    for (const lng of ['de-AT', 'pt-BR', 'fr']) {
      await app.init({ lng });
      hours.push(humanizeDuration(3_600_000, { largest: 1, round: true }));
    }
    expect(hours).toEqual(['1 Stunde', '1 hora', '1 hour']);
  });

  it('is one of the app’s own, whatever the device calls it', () => {
    const tags = ['de-AT', 'es-AR', 'es-MX', 'pt-PT', 'en-GB', 'ru', 'fr-FR', undefined];
    expect(tags.map(findLanguage)).toEqual(['de', 'es-AR', 'es', 'pt-BR', 'en', 'ru', undefined, undefined]);
  });

  it('changes the running app, with English for what it lacks', async () => {
    const languages = withCatalog('es', { shared: { common: { yes: 'Sí' } } });
    const i18n = await start({ languages, getStoredLocale: () => 'en', getDeviceLocales: () => ['de'] });
    expect([i18n.t('shared:common.yes'), i18n.resolvedLanguage]).toEqual(['Yes', 'en']);
    const seen: string[] = [];
    i18n.subscribe(() => void seen.push(`${i18n.t('shared:common.yes')} ${dates.locale()}`));
    await i18n.changeLanguage('es-AR');
    await waitFor(() => seen.length === 2);
    expect(seen).toEqual(['Sí en', 'Sí es']);
    expect([i18n.t('shared:common.no'), i18n.resolvedLanguage]).toEqual(['No', 'es-AR']);
    expect(i18n.localeObj?.name).toBe('Español (Argentina)');
  });

  it('lays downloaded texts over the shipped ones, whatever is called first', async () => {
    const i18n = await start(
      { languages: withCatalog('it', { shared: { common: { yes: 'Sì', no: 'No!' } } }) },
      'en',
    );
    const added = i18n.addResourceBundle('it', 'shared', { common: { yes: 'Certo' } });
    await Promise.all([i18n.changeLanguage('it'), added]);
    expect([i18n.t('shared:common.yes'), i18n.t('shared:common.no')]).toEqual(['Certo', 'No!']);
  });

  it('shows English when its catalogs fail to load, and asks for them again by itself', async () => {
    let offline = true;
    const failures: unknown[] = [];
    const translationFileLoader = async () => {
      if (offline) throw new Error('offline');
      return { shared: { common: { yes: 'Ja', no: 'Nein' } } };
    };
    const languages = { ...LANGUAGES, de: { ...LANGUAGES['de']!, translationFileLoader } };
    const i18n = await start({ languages, onError: error => void failures.push(error) }, 'en');
    await i18n.changeLanguage('de');
    expect([i18n.t('shared:common.yes'), failures.length > 0]).toEqual(['Yes', true]);
    await i18n.addResourceBundle('de', 'shared', { common: { no: 'Nö' } });
    offline = false;
    await vi.waitFor(() => expect(i18n.t('shared:common.yes')).toBe('Ja'), { timeout: 30_000 });
    expect(i18n.t('shared:common.no')).toBe('Nö');
  });
});

it('has calendar words for every language', async () => {
  const { dateLocale } = createI18n();
  onTestFinished(() => void dates.locale('en'));
  const now = new Date(2026, 5, 10, 12); // a Wednesday
  const last = new Date(2026, 5, 7, 1, 30); // the Sunday before
  const written: Record<string, string[]> = {};
  for (const id of Object.keys(LANGUAGES)) {
    await dateLocale.setLocale(dates, id);
    written[id] = [dates(now).calendar(now), dates(last).calendar(now), dateLocale.format(dates, now, 'l')];
  }
  expect(written).toEqual({
    de: ['heute um 12:00', 'letzten Sonntag um 01:30', '10.6.2026'],
    en: ['today at 12:00 PM', 'last Sunday at 1:30 AM', '6/10/2026'],
    es: ['hoy a las 12:00', 'el domingo pasado a la 1:30', '10/6/2026'],
    'es-AR': ['hoy a las 12:00', 'el domingo pasado a la 1:30', '10/6/2026'],
    it: ['oggi alle 12:00', 'la scorsa domenica alle 01:30', '10/6/2026'],
    'pt-BR': ['hoje às 12:00', 'domingo passado às 01:30', '10/6/2026'],
    ru: ['сегодня в 12:00', 'в прошлое воскресенье в 1:30', '10.6.2026'],
  });
});

it.each([
  [undefined, '1/2/2027', 'Jan 2, 2027 1:35 PM'],
  ['en-US', '1/2/2027', 'Jan 2, 2027 1:35 PM'],
  ['en-GB', '2/1/2027', '2 Jan 2027 13:35'],
  ['en-AU', '2/1/2027', '2 Jan 2027 1:35 PM'],
])('writes English dates as in %s', (region, short, long) => {
  const { formats } = dates.Ls.en ?? {};
  onTestFinished(() => void Object.assign(formats ?? {}, getEnglishFormats()));
  Object.assign(formats ?? {}, getEnglishFormats(region));
  const date = dates(new Date(2027, 0, 2, 13, 35));
  expect([date.format('l'), date.format('lll')]).toEqual([short, long]);
});

it('counts like the engines that have plural rules', () => {
  for (const language of ['de', 'en', 'es', 'it', 'pt-BR', 'ru']) {
    const [ours, theirs] = [new PluralRules(language), new Intl.PluralRules(language)];
    for (let count = 0; count < 250; count++) {
      expect(`${language} ${count} ${ours.select(count)}`).toBe(
        `${language} ${count} ${theirs.select(count)}`,
      );
    }
  }
  const text = '{count, plural, one {# успех} few {# успеха} many {# успехов} =1 {успех} other {успехов}}';
  const say = (count: number) => formatMessage({ text, language: 'ru' }, { count }).join('');
  expect([1, 21, 3, 5].map(say)).toEqual(['успех', '21 успех', '3 успеха', '5 успехов']);
});

it('shows a broken text as it is', () => {
  const say = (text: string) => formatMessage({ text, language: 'en' }, { name: 'Ann' }).join('');
  for (const text of ['{name', '{name, date}', '{name, select, x {y}}']) expect(say(text)).toBe(text);
});

it('gives the server its texts in any language it may meet', () => {
  expect(translate('de', 'server:emails.common.hi', { userName: 'Ann' })).toBe('Hallo Ann!');
  expect(translate('fr', 'server:emails.common.hi', { userName: 'Ann' })).toBe('Hi, Ann.');
  expect(translate(undefined, 'server:notifications.playerAskingToJoinRequest.bodyEmpty')).toBe(
    '<Blank request>',
  );
  expect(translate('en', 'shared:terms.gm')).toBe('GM');
});
