import { type NavigationAction, StackActions, useRoute } from '@react-navigation/native';
import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { catchUnknownError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { SECOND } from '../../core/time';
import { t } from '../../i18n';
import { askBeforeClosing } from '../../platform/closingQuestion';
import { layers } from '../../platform/layers';
import { confirm } from '../../ui/modal/confirm';
import { select } from '../../ui/modal/select';
import { getNavigation } from './container';

interface ResetAction extends NavigationAction {
  payload?: { routes?: { key?: string }[] };
}

/**
 * The app itself puts another state in the place of this one: a logout, or a chat that is gone. A browser's way through
 * its history is a reset too, but to routes that have been open and so have a key.
 */
const isForced = ({ type, payload }: ResetAction) =>
  type === 'RESET' && !payload?.routes?.some(route => route.key !== undefined);

interface Guard {
  hasChanges: () => boolean;
  /** Asks, and does what was stopped when the user lets the screen go. */
  ask: (stopped: NavigationAction) => void;
  release: () => void;
}

/** Of the screens that are open, by the keys of their routes. */
const guards = new Map<string, Guard>();

/** The last opened of the screens with unsaved changes that the test is true for. */
export const findUnsaved = (test: (routeKey: string) => boolean) =>
  [...guards].findLast(([key, guard]) => guard.hasChanges() && test(key))?.[1];

/**
 * Gets the function that lets the screen go, to be called right before a saved screen leaves; and, when it was the
 * question that led here, the one that leaves as the user had meant to.
 */
export type Save = (release: () => void, leave?: () => void) => unknown;

/** Most saves end sooner, and lead away by themselves. */
const SAVE_PATIENCE = SECOND;

/** The key of the screen in front. */
const getPlace = () => getNavigation()?.getCurrentRoute()?.key;

/**
 * Asks before a screen with unsaved changes is left, and gives the function that lets it go. When a save stays on the
 * screen, the guard stands again. While one is under way, the question waits for it a moment. Without a save there is only
 * to stay or to discard.
 */
export const useUnsavedChangesGuard = (hasChanges: boolean, save: Save | undefined, saving = false) => {
  const navigation = useNavigation();
  const { key, name, params } = useRoute();
  const latest = useRef({ hasChanges, save, saving, params });
  const isArmed = useRef(true);
  /** There while the user is asked, or soon will be. */
  const takeQuestionBack = useRef<() => void>(undefined);

  const takeBack = useCallback(() => {
    takeQuestionBack.current?.();
    takeQuestionBack.current = undefined;
  }, []);
  const release = useCallback(() => {
    isArmed.current = false;
    // Who did not wait for a save was asked meanwhile.
    takeBack();
  }, [takeBack]);

  useLayoutEffect(() => {
    latest.current = { hasChanges, save, saving, params };
  });
  useEffect(() => release, [release]);
  // A screen may stay after a save, and be edited anew.
  useEffect(() => {
    isArmed.current = true;
  }, [hasChanges]);

  useEffect(() => (hasChanges ? askBeforeClosing() : undefined), [hasChanges]);

  useEffect(() => {
    const ask = (stopped: NavigationAction) => {
      if (takeQuestionBack.current) return;
      const place = getPlace();
      const answer = (action?: () => void) => () => {
        takeQuestionBack.current = undefined;
        action?.();
      };
      // What was pressed happens: an arrow leads one screen back, a cross closes the whole modal.
      const leave = () => {
        // While a save took its time, the user has left without it, or opened another screen.
        if (getPlace() !== place) return;
        release();
        // The menu leads elsewhere and leaves the screen where it is: who comes back finds what is stored.
        if (stopped.type === 'NAVIGATE') {
          const anew = StackActions.replace(name, latest.current.params);
          navigation.dispatch({ ...anew, target: navigation.getState().key });
          layers.enterNextPage();
        }
        navigation.dispatch(stopped);
      };
      const saveChanges = async () => {
        // By then the question has given the focus back, and a refused save leads it to what is wrong.
        await Promise.resolve();
        await latest.current.save?.(release, leave);
      };
      const open = () => {
        if (!latest.current.save) {
          takeQuestionBack.current = confirm({
            message: t('client:template.unsentMessage.title'),
            confirmText: t('client:template.unsentMessage.discard'),
            destructive: true,
            onConfirm: answer(leave),
            onDismiss: answer(),
          });
          return;
        }
        takeQuestionBack.current = select({
          message: t('client:template.unsavedChanges.title'),
          options: [
            {
              text: t('client:template.unsavedChanges.save'),
              onSelect: answer(() => {
                saveChanges()
                  .catch(catchUnknownError('saving before leaving'))
                  .finally(() => {
                    isArmed.current = true;
                  });
              }),
            },
            {
              text: t('client:template.unsavedChanges.discard'),
              status: 'basic',
              onSelect: answer(leave),
            },
          ],
          onDismiss: answer(),
        });
      };
      if (!latest.current.saving) {
        open();
        return;
      }
      takeQuestionBack.current = () => undefined;
      // It outlives what is saved: where that does not lead away by itself, the user still wants to go.
      setTimeout(() => {
        if (getPlace() === place && guard.hasChanges()) open();
        else answer(leave)();
      }, SAVE_PATIENCE);
    };
    const guard = { hasChanges: () => isArmed.current && latest.current.hasChanges, ask, release };
    guards.set(key, guard);
    const stop = navigation.addListener('beforeRemove', event => {
      const { action } = event.data;
      if (!guard.hasChanges() || isForced(action)) return;
      event.preventDefault();
      ask(action);
    });
    return () => {
      stop();
      guards.delete(key);
    };
  }, [navigation, key, name, release]);

  return release;
};

/** For a message that only its own button sends, which no question about leaving should do by the way. */
export const useUnsentMessageGuard = (hasText: boolean, sending: boolean) =>
  useUnsavedChangesGuard(hasText, undefined, sending);

/** Goes back from an editor whose record is gone, and asks nothing about what was typed there. */
export const useLeaveWithoutAsking = () => {
  const navigation = useNavigation();
  const { key } = useRoute();
  return () => {
    guards.get(key)?.release();
    navigation.goBack();
  };
};
