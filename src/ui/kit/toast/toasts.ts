/*
 * Creates the shared toast store and dismisses toasts whose chat has been selected.
 */
import { ROUTE_SELECTED_CAMPAIGN, syncDataListener } from '../../../core/syncData';
import { createToasts } from './createToasts';

/** The app's own. */
export const toasts = createToasts();

syncDataListener(ROUTE_SELECTED_CAMPAIGN, chatId => {
  if (chatId) toasts.dismissOfChat(chatId);
});
