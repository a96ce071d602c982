import { host, type ToastAction } from './host';

export const Toast = {
  success: (text: string, action?: ToastAction) => host.toast('success', text, action),
  error: (text: string) => host.toast('error', text),
  info: (text: string) => host.toast('info', text),
  warning: (text: string) => host.toast('warning', text),
};
