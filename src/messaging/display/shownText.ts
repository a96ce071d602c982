import type { LocalMessage } from '../../data/app/records';
import type { Translate } from '../../i18n';
import { checkIsScriptedText } from '../tutorial/steps';

/** The tutorial's people send translation keys. What users write is never one, whatever it looks like. */
export const getShownText = ({ text, tutorial }: Pick<LocalMessage, 'text' | 'tutorial'>, t: Translate) =>
  tutorial && checkIsScriptedText(text) ? t(text) : text;
