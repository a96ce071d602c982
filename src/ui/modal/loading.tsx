import { createDialog } from './createDialog';
import { LoadingModal, type LoadingModalProps } from './LoadingModal';
import { addToModalQueue } from './modalQueue';

const { open, close, useDialog } = createDialog<{ message?: string }>();

/**
 * Covers the app while the user waits for a call. Answers what takes the cover away, or keeps it from showing when its
 * turn has not come yet. There is one cover: taking back a waiting request also hides the one on screen.
 */
export const setAppLoading = (message?: string) => {
  let isWanted = true;
  addToModalQueue(() => isWanted && open({ message }));
  return () => {
    isWanted = false;
    close();
  };
};

export function LoadingRoot(props: LoadingModalProps) {
  const { request, isVisible } = useDialog();
  return <LoadingModal {...props} {...request} isVisible={isVisible} />;
}
