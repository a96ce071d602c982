import { type Confirmation, registerHost } from '../../core/host';
import { ConfirmActionModal, type ConfirmActionModalProps } from './ConfirmActionModal';
import { createDialog } from './createDialog';
import { addToModalQueue } from './modalQueue';

const { open, answer, getShown, takeBack, useDialog } = createDialog<Confirmation>();

/** Asks the user, as soon as no other modal is showing. The returned function takes the question back. */
export const confirm = (question: Confirmation) => {
  const { title, message, confirmText, cancelText, onConfirm, onDismiss, hideCancel, destructive } = question;
  const shown = getShown();
  // A button that is pressed once more before the question has taken the keys asks nothing new.
  if (shown && shown.title === title && shown.message === message) return () => undefined;
  // A dialog without texts has no buttons either, and nobody could ever close it.
  let isWanted = !!title || !!message;
  const request = { title, message, confirmText, cancelText, onConfirm, onDismiss, hideCancel, destructive };
  addToModalQueue(() => isWanted && open(request));
  return () => {
    isWanted = false;
    takeBack(request);
  };
};
/** @public */
export default confirm;
registerHost({ confirm });

export function ConfirmRoot(props: ConfirmActionModalProps) {
  const { request, isVisible } = useDialog();
  return (
    <ConfirmActionModal
      {...props}
      {...request}
      isVisible={isVisible}
      dismissOnBackdropPress={false}
      onConfirm={() => answer(request?.onConfirm)}
      onDismiss={() => answer(request?.onDismiss)}
    />
  );
}
