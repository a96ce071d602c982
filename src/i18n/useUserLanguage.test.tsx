/*
 * Runs useUserLanguage against the real store, with a small component standing for the user's
 * record, and checks which locale wins and what is written back. A last test covers redrawing
 * through useTranslation and withTranslation. The store is shared, so each test that needs a user
 * or a locale sets them before it renders.
 */
import { act, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { afterEach, expect, it } from 'vitest';
import { resetStore, setUserId, store } from '../core/store';
import { getLocale, i18n, setLocale, useTranslation, withTranslation } from '.';
import { LANGUAGES } from './languages';
import { useUserLanguage } from './useUserLanguage';

afterEach(() => void resetStore());

/** A drawer whose user record is a state; writes to it come back as changes, like those of other devices. */
const showDrawer = (first?: string) => {
  // One entry per write, as "ann it"; an empty list proves that a change was only followed.
  const writes: string[] = [];
  // Does nothing until Drawer renders and puts its own state setter here.
  let setRecord: (locale?: string) => void = () => undefined;
  const Drawer = () => {
    const [record, set] = useState(first);
    setRecord = set;
    useUserLanguage(record, async (userId, locale) => {
      writes.push(`${userId} ${locale}`);
      // Echoes the write as a record change, so a hook that answered its own writes would show up
      // as extra entries.
      set(locale);
    });
    return null;
  };
  render(
    <Provider store={store}>
      <Drawer />
    </Provider>,
  );
  // Brings in one record change, or two where the second lands before the hook has seen the effect
  // of the first.
  const receive = (...locales: string[]) =>
    act(async () => {
      const [first, next] = locales;
      // The hook's own setLocale triggers this listener. It unsubscribes first, so that later
      // dispatches don't set the record again.
      const stop = store.subscribe(() => {
        stop();
        if (next) setRecord(next);
      });
      setRecord(first);
    });
  return { writes, receive };
};

it('lets the language follow the user', async () => {
  await i18n.init({ lng: 'de' });
  setUserId('ann');
  setLocale('de');
  const { writes, receive } = showDrawer();
  await receive('en');
  expect([getLocale(), writes]).toEqual(['en', []]);
  // Its texts are asked for first.
  await expect.poll(() => i18n.localeObj?.id).toBe('en');
  // The locale seen last is 'en', so 'it' counts as a choice made here and is written.
  await act(async () => void setLocale('it'));
  expect(writes).toEqual(['ann it']);
});

it('takes on two choices that other devices made at once', async () => {
  setUserId('ann');
  setLocale('de');
  const { writes, receive } = showDrawer('de');
  // On 'en' the hook notes that locale as seen before it dispatches. When 'it' follows at once,
  // 'en' is therefore not taken for a local choice, and nothing is written.
  await receive('en', 'it');
  expect([getLocale(), writes]).toEqual(['it', []]);
});

it('keeps what was chosen before the record came', async () => {
  setUserId('ann');
  setLocale('de');
  const { writes, receive } = showDrawer();
  // Without a record the hook keeps 'de' as the locale last seen, so 'it' is still new when 'en'
  // arrives.
  await act(async () => void setLocale('it'));
  await receive('en');
  expect([getLocale(), writes]).toEqual(['it', ['ann it']]);
});

it('never fills an empty record, and settles when both sides differ at first', async () => {
  setUserId('ann');
  setLocale('it');
  expect(showDrawer().writes).toEqual([]);
  await act(async () => void setLocale('de'));
  // A fresh hook has seen nothing, so both sides are new: this device's 'de' wins over 'en'.
  const { writes } = showDrawer('en');
  await act(async () => undefined);
  expect([getLocale(), writes]).toEqual(['de', ['ann de']]);
});

it('draws screens again when the language changes', async () => {
  await i18n.init({ lng: 'en' });
  await i18n.addResourceBundle('es', 'shared', { common: { yes: 'Sí' } });
  const Yes = () => <p>{useTranslation().t('shared:common.yes')}</p>;
  const No = withTranslation(({ t }) => <i>{t('shared:common.yes')}</i>);
  render(
    <>
      <Yes />
      <No />
    </>,
  );
  // One match comes from the hook and one from the wrapper.
  expect(screen.getAllByText('Yes')).toHaveLength(2);
  await act(() => i18n.changeLanguage(LANGUAGES['es-AR']!.id));
  expect(screen.getAllByText('Sí')).toHaveLength(2);
});
