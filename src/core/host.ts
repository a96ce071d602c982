import type { ReactNode } from 'react';
import type { Destination } from './routes';

export type ToastKind = 'success' | 'error' | 'info' | 'warning';

/** What a pressed toast does. */
export interface ToastAction {
  text: string;
  onPress: () => void;
  /** That it leads to: once it is open, the toast has nothing more to say. */
  chatId?: string;
}

export interface Confirmation {
  title?: string;
  message?: string | ReactNode;
  confirmText?: string;
  cancelText?: string;
  hideCancel?: boolean;
  /** Something is lost by it: the button is red. */
  destructive?: boolean;
  onConfirm?: () => void;
  onDismiss?: () => void;
}

/** What core needs of the rooms above it. */
export interface Host {
  translate(key: string, values?: Record<string, unknown>): string;
  toast(kind: ToastKind, text: string, action?: ToastAction): void;
  confirm(question: Confirmation): void;
  /** A colour, size or text of the theme in force; nothing before the theme provider has rendered. */
  theme(): Record<string, string> | undefined;
  /** Opens a route; false while there is no navigator yet. */
  navigate(...destination: Destination): boolean;
  /** Whether a sign-out is under way: what the session had open is refused from then on, and concerns nobody. */
  isLeaving(): boolean;
  /** Back to the home screen, with no chat selected. */
  resetRoute(): void;
}

/** Filled by `registerHost`; until then keys show as they are and nothing is asked or opened. */
export const host: Host = {
  translate: key => key,
  toast: () => undefined,
  confirm: () => undefined,
  theme: () => undefined,
  navigate: () => false,
  isLeaving: () => false,
  resetRoute: () => undefined,
};

/** Called by each room above core when it starts. */
export const registerHost = (services: Partial<Host>) => void Object.assign(host, services);
