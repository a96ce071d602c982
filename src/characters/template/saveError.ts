import { ERROR_TEXT_SEPARATOR } from '../../core/constants';
import { ERROR_CODES } from '../../core/errorCodes';
import type { SheetTemplateItem } from '../../core/records';
import { handleServerError } from '../../core/serverErrors';

interface Failure {
  code?: string;
  message?: string;
}

/** The server names items by their places in the list that it was sent, people by their labels. */
export const nameItems = (message: string, items: readonly SheetTemplateItem[]) =>
  message
    .split(ERROR_TEXT_SEPARATOR)
    .map(piece => piece.replace(/\[(\d+)\]/, (mark, place: string) => items[Number(place)]?.label ?? mark))
    .join(ERROR_TEXT_SEPARATOR);

export const handleSaveError = (items: readonly SheetTemplateItem[], error: unknown) => {
  const { code, message = '' } = (error ?? {}) as Failure;
  const shown = code === ERROR_CODES.INVALID_ARGUMENT ? { code, message: nameItems(message, items) } : error;
  handleServerError(shown, 'CampaignSheetTemplate onSave');
};
