/** Pieces about campaigns that the screens of several features show. */
export { confirmUnmute, muteChat, selectMutePeriod } from './muteChat';
export { PinnedMessage, PinnedMessageView } from './PinnedMessage';
export { ReadOnlyWarning } from './ReadOnlyWarning';
