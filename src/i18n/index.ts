import { type ComponentType, createElement, useMemo, useSyncExternalStore } from 'react';
import { registerHost } from '../core/host';
import { logger } from '../core/logger';
import { waitPersist } from '../core/store';
import { device } from '../platform/device';
import { fallback } from './catalog';
import { createI18n, type PlainValues, type Translate } from './createI18n';
import type { TextKey } from './keys';
import { findLanguage } from './languages';
import { getLocale } from './locale';
import { providePluralRules } from './pluralRules';

export type { Translate } from './createI18n';
export type { TextKey, TextName } from './keys';
export { LANGUAGES } from './languages';
export { getLocale, localeSelector, setLocale, useLocale } from './locale';

providePluralRules();

export const i18n = createI18n({
  getStoredLocale: getLocale,
  getDeviceLocales: () => device.getLocales(),
  onError: error => logger.error(error, 'loading a language'),
});

export const { t, exists, dateLocale } = i18n;

/** The user's choice, else the device's language; it may have no texts yet, which then show in English. */
export const getUserLocale = () => getLocale() ?? findLanguage(device.getLocales()[0]) ?? fallback;

i18n.subscribe(() => device.setLanguage(i18n.resolvedLanguage ?? fallback));
/** In the language that was chosen here, else in the device's. */
export const startTexts = async () => {
  await waitPersist();
  await i18n.init({ lng: getLocale() });
};

registerHost({ translate: (key, values) => t(key as TextKey, values as PlainValues) });

/** The same `t`, but a new function whenever the language changes, so that memoised drawings follow. */
export const useTranslation = () => {
  const version = useSyncExternalStore(i18n.subscribe, i18n.getVersion, i18n.getVersion);
  return useMemo(() => {
    const live = ((key: TextKey, values?: PlainValues) => t(key, values)) as Translate;
    return { t: live, i18n, version };
  }, [version]);
};

export const withTranslation =
  <P extends object>(Component: ComponentType<P & { t: Translate }>) =>
  (props: P) =>
    createElement(Component, { ...props, t: useTranslation().t });
