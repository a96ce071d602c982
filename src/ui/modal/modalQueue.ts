/** Answers false when it opened nothing: nobody will report its end, so the turn passes on. */
type Opening = () => boolean | void;

/** Lets modals show one after another. Every modal reports here, whoever opened it. */
export const createModalQueue = () => {
  let pending: Opening[] = [];
  // "given": an opening has run, and its modal is about to be drawn.
  let turn: 'free' | 'given' | 'showing' = 'free';

  const openNext = () => {
    while (turn === 'free') {
      const opening = pending.shift();
      if (!opening) return;
      turn = 'given';
      if (opening() === false) turn = 'free';
    }
  };
  const onModalClosed = () => {
    turn = 'free';
    openNext();
  };

  return {
    /** Runs the opening at once when no modal is showing. */
    addToModalQueue: (opening: Opening) => {
      pending.push(opening);
      openNext();
    },
    onModalOpened: () => {
      turn = 'showing';
    },
    onModalClosed,
    /** For a request taken back before its modal was drawn, which therefore will never report its end. */
    onModalWithdrawn: () => {
      if (turn === 'given') onModalClosed();
    },
    resetModalQueue: () => {
      turn = 'free';
      pending = [];
    },
    getIsModalVisible: () => turn !== 'free',
  };
};

export const {
  addToModalQueue,
  onModalOpened,
  onModalClosed,
  onModalWithdrawn,
  resetModalQueue,
  getIsModalVisible,
} = createModalQueue();
