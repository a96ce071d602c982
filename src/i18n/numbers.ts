import { device } from '../platform/device';
import { i18n } from '.';
import { fallback } from './catalog';
import { findLanguage } from './languages';

/** What stands before the decimals: where the reader lives, if the device tells it, else where the language comes from. */
export const getDecimalSign = () => {
  const language = i18n.resolvedLanguage ?? fallback;
  const region = device.getLocales().find(tag => findLanguage(tag) === language);
  return new Intl.NumberFormat(region ?? language).format(0.5).charAt(1);
};

/** A number as the reader's language writes it; texts are people's own, and stay. */
export const writeNumber = <Value>(value: Value) =>
  typeof value === 'number' && !Number.isInteger(value)
    ? String(value).replace('.', getDecimalSign())
    : value;
