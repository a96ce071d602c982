import { useSyncExternalStore } from 'react';
import { addToModalQueue, onModalOpened, onModalWithdrawn } from './modalQueue';

interface State<Request> {
  /** Kept while the dialog leaves, so that it does so with its texts. */
  request?: Request;
  isVisible: boolean;
}

const IDLE = { isVisible: false };

/** Where requests from any code meet the one root that draws them. */
export const createDialog = <Request extends object>() => {
  let state: State<Request> = IDLE;
  const roots = new Set<() => void>();
  const set = (next: State<Request>) => {
    state = next;
    for (const redraw of roots) redraw();
  };
  const subscribe = (redraw: () => void) => {
    roots.add(redraw);
    return () => {
      roots.delete(redraw);
      if (roots.size === 0) state = IDLE;
    };
  };

  /** An opening of the modal queue: false when there is no root to show it. */
  const open = (request: Request): boolean => {
    if (roots.size === 0) return false;
    if (state.isVisible) {
      // A screen that closed with a hidden modal freed the queue, though this dialog still waits for its answer.
      onModalOpened();
      addToModalQueue(() => open(request));
      return true;
    }
    set({ request, isVisible: true });
    return true;
  };

  /** False when nothing was showing, as at the second of two quick presses. */
  const close = () => {
    if (!state.isVisible) return false;
    set({ ...state, isVisible: false });
    onModalWithdrawn();
    return true;
  };

  return {
    open,
    close,
    /** The request that waits for its answer. */
    getShown: () => (state.isVisible ? state.request : undefined),
    /** For a request whose reason is gone. */
    takeBack: (request: Request) => {
      if (state.request === request) close();
    },
    /** The dialog starts to leave after the callback, so what the callback asks of the queue opens after it. */
    answer: (callback?: () => void) => {
      if (close()) callback?.();
    },
    useDialog: () =>
      useSyncExternalStore(
        subscribe,
        () => state,
        () => state,
      ),
  };
};
