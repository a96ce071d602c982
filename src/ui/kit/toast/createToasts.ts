import type { ToastAction, ToastKind } from '../../../core/host';
import { createListeners } from '../../../core/listeners';

export interface ToastOptions {
  /** Of the line at the toast's edge: a colour, or a character's place in the list of colours. */
  color?: string | number;
  action?: ToastAction;
}

export interface ShownToast extends ToastOptions {
  id: number;
  kind: ToastKind;
  text: string;
  /** Distance from the top of the screen; the safe area's when absent. */
  position?: number;
  /** Or said again. */
  shownAt: number;
  isLeaving?: boolean;
}

interface Settings {
  getDuration: (toast: ShownToast) => number;
  leaveMs: number;
  limit: number;
}

/** One event may be heard of twice. */
const ECHO_MS = 500;

/** Three seconds, and longer for what takes longer to read or to decide. */
const getReadingTime = ({ text, action }: ShownToast) =>
  Math.min(Math.max(action ? 8000 : 3000, 1500 + 60 * text.length), 10_000);

export const createToasts = (settings: Partial<Settings> = {}) => {
  const { getDuration, leaveMs, limit }: Settings = {
    getDuration: getReadingTime,
    leaveMs: 200,
    limit: 3,
    ...settings,
  };
  let shown: readonly ShownToast[] = [];
  let position: number | undefined;
  let lastId = 0;
  const timers = new Map<number, ReturnType<typeof setTimeout>>();
  const { subscribe, tell } = createListeners();

  const update = (next: readonly ShownToast[]) => {
    shown = next;
    tell();
  };
  const stopWaiting = (id: number) => {
    clearTimeout(timers.get(id));
    timers.delete(id);
  };
  const wait = (id: number, ms: number, then: () => void) => {
    stopWaiting(id);
    timers.set(id, setTimeout(then, ms));
  };
  const remove = (id: number) => {
    timers.delete(id);
    update(shown.filter(toast => toast.id !== id));
  };
  const dismiss = (id: number) => {
    update(shown.map(toast => (toast.id === id ? { ...toast, isLeaving: true } : toast)));
    wait(id, leaveMs, () => remove(id));
  };
  const startTime = (toast: ShownToast) => wait(toast.id, getDuration(toast), () => dismiss(toast.id));
  const getStaying = () => shown.filter(toast => !toast.isLeaving);
  const findStaying = (id: number) => getStaying().find(toast => toast.id === id);

  /**
   * Who tried again and succeeded has no use for what went wrong before. It may have been something else, though: each
   * stays until there was time to read it, and as long as someone points at it.
   */
  const shortenErrors = () => {
    for (const toast of getStaying()) {
      if (toast.kind !== 'error' || !timers.has(toast.id)) continue;
      const readAt = toast.shownAt + getDuration(toast) / 2;
      wait(toast.id, readAt - Date.now(), () => dismiss(toast.id));
    }
  };

  const show = (kind: ToastKind, text: string, { color, action }: ToastOptions = {}) => {
    const same = getStaying().find(toast => toast.kind === kind && toast.text === text);
    if (same) {
      const now = Date.now();
      const shownAt = now - same.shownAt < ECHO_MS ? same.shownAt : now;
      // Its button leads where it was said last.
      update(shown.map(toast => (toast === same ? { ...same, color, action, shownAt } : toast)));
      if (timers.has(same.id)) startTime(same);
      return;
    }
    if (kind === 'success') shortenErrors();
    lastId += 1;
    const toast = { id: lastId, kind, text, color, action, position, shownAt: Date.now() };
    update([...shown, toast]);
    startTime(toast);
    const [oldest, ...others] = getStaying();
    if (oldest && others.length >= limit) dismiss(oldest.id);
  };
  const createShow = (kind: ToastKind) => (text: string, options?: ToastOptions) => show(kind, text, options);

  return {
    success: createShow('success'),
    error: createShow('error'),
    warning: createShow('warning'),
    info: createShow('info'),
    /** For the toasts that follow. */
    setCustomOptions: (options: { position?: number }) => {
      position = options.position;
    },
    dismiss,
    /** For who has found the way without the toast's button. */
    dismissOfChat: (chatId: string) => {
      for (const { id, action } of getStaying()) if (action?.chatId === chatId) dismiss(id);
    },
    /** Keeps a toast while someone points at it. */
    hold: (id: number) => {
      // One that is going away already must be gone in the end.
      if (findStaying(id)) stopWaiting(id);
    },
    release: (id: number) => {
      const toast = findStaying(id);
      if (toast) startTime(toast);
    },
    getShown: () => shown,
    subscribe,
  };
};
