import { type NavigationAction, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useLayoutEffect, useRef } from 'react';
import { catchUnknownError } from '../../core/errors';
import { t } from '../../i18n';
import { select } from '../../ui/modal/select';

interface ResetAction extends NavigationAction {
  payload?: { routes?: { key?: string }[] };
}

/**
 * The app itself puts another state in the place of this one: a logout, or a chat that is gone. A browser's way through
 * its history is a reset too, but to routes that have been open and so have a key.
 */
const isForced = ({ type, payload }: ResetAction) =>
  type === 'RESET' && !payload?.routes?.some(route => route.key !== undefined);

/** Gets the function that lets the screen go, to be called right before a saved screen leaves. */
export type Save = (release: () => void) => unknown;

/**
 * Asks before a screen with unsaved changes is left, and gives the function that lets it go. When a save stays on the
 * screen, the guard stands again.
 */
export const useUnsavedChangesGuard = (hasChanges: boolean, save: Save) => {
  const navigation = useNavigation();
  const latest = useRef({ hasChanges, save });
  const isArmed = useRef(true);
  const isAsking = useRef(false);

  const release = useCallback(() => {
    isArmed.current = false;
  }, []);

  useLayoutEffect(() => {
    latest.current = { hasChanges, save };
  });
  // A screen may stay after a save, and be edited anew.
  useEffect(() => {
    isArmed.current = true;
  }, [hasChanges]);

  useEffect(() => {
    const saveChanges = async () => {
      release();
      await latest.current.save(release);
    };
    const ask = (stopped: NavigationAction) => {
      const answer = (action?: () => void) => () => {
        isAsking.current = false;
        action?.();
      };
      isAsking.current = true;
      select({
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
            onSelect: answer(() => {
              release();
              // What was pressed happens: an arrow leads one screen back, a cross closes the whole modal.
              navigation.dispatch(stopped);
            }),
          },
        ],
        onDismiss: answer(),
      });
    };
    return navigation.addListener('beforeRemove', event => {
      const { action } = event.data;
      if (!isArmed.current || !latest.current.hasChanges || isForced(action)) return;
      event.preventDefault();
      if (!isAsking.current) ask(action);
    });
  }, [navigation, release]);

  return release;
};
