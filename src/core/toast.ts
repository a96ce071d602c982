/*
 * Hands each message to the host under its kind; only success and info accept an action.
 */
import { host, type ToastAction } from './host';

export const Toast = {
  success: (text: string, action?: ToastAction) => host.toast('success', text, action),
  error: (text: string) => host.toast('error', text),
  info: (text: string, action?: ToastAction) => host.toast('info', text, action),
  warning: (text: string) => host.toast('warning', text),
};
