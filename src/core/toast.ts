import { host } from './host';

export const Toast = {
  success: (text: string) => host.toast('success', text),
  error: (text: string) => host.toast('error', text),
  info: (text: string) => host.toast('info', text),
  warning: (text: string) => host.toast('warning', text),
};
