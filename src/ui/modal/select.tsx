/*
 * Queues choice dialogs and draws the one whose turn has come. An opening hands its request over
 * to SelectRoot through createDialog, and the user's choice or dismissal goes back through answer.
 */
import { createDialog } from './createDialog';
import { addToModalQueue } from './modalQueue';
import { SelectOptionModal, type SelectOptionModalProps } from './SelectOptionModal';

type SelectRequest = Omit<SelectOptionModalProps, 'visible' | 'isVisible'>;

const { open, answer, takeBack, useDialog } = createDialog<SelectRequest>();

/** Offers a few choices, as soon as no other modal is showing. The returned function takes them back. */
export const select = (request: SelectRequest) => {
  let isWanted = true;
  addToModalQueue(() => isWanted && open(request));
  return () => {
    // A request that still waits will now answer false at its turn, so the queue passes on;
    // takeBack is for one already open.
    isWanted = false;
    takeBack(request);
  };
};

/**
 * The wrapped options and onDismiss stand after the spread request, so they replace its own
 * callbacks.
 */
export function SelectRoot(props: SelectOptionModalProps) {
  const { request, isVisible } = useDialog();
  return (
    <SelectOptionModal
      {...props}
      {...request}
      isVisible={isVisible}
      dismissOnBackdropPress={false}
      options={request?.options?.map(option => ({ ...option, onSelect: () => answer(option.onSelect) }))}
      onDismiss={() => answer(request?.onDismiss)}
    />
  );
}
