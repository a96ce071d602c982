import { isWeb } from '../../../core/env';
import { catchInternalError } from '../../../core/errors';
import { CHAT_HAVE_FOCUS, syncDataListener } from '../../../core/syncData';
import { REMOTE_OPTIONS } from '../../../data/db/vocabulary';
import { chatLastSeqListener } from '../../../messaging/messages/readPositions';
import { followUnderway } from '../../../messaging/queue/underway';
import { onAppStateChange } from '../../../platform/appState';
import type { MessagesList } from './list';
import { onBlur, onFocus, setLastMessage, setLastSeq } from './reading';
import {
  campaignLastSyncMessageListener,
  getCampaignLastLocalMessageChangedAt,
  listenForNewLocalMessages,
} from './reads';

type Release = () => void;

/** The chat's route, which tells when it comes to the front or leaves it. */
export interface FocusSource {
  addListener(event: 'focus' | 'blur', callback: () => void): Release;
}

const listen = (target: EventTarget, event: string, callback: () => void): Release => {
  target.addEventListener(event, callback);
  return () => target.removeEventListener(event, callback);
};

const focusedListenerWeb = (focus: Release, blur: Release) => [
  listen(document, 'visibilitychange', () => (document.hidden ? blur() : focus())),
  listen(window, 'focus', focus),
  listen(window, 'blur', blur),
];

const focusedListenerNative = (navigation: FocusSource | undefined, focus: Release, blur: Release) =>
  navigation ? [navigation.addListener('focus', focus), navigation.addListener('blur', blur)] : [];

/** Changes from the newest that this device holds on: the first page may be read only after this was asked for. */
const followChanges = (list: MessagesList): Release => {
  const { campaignId } = list.inputs;
  let release: Release | undefined;
  getCampaignLastLocalMessageChangedAt(campaignId)
    .then(since => {
      if (list.mounted)
        release = listenForNewLocalMessages(campaignId, since, (_, changes) => list.follow(changes));
    })
    .catch(catchInternalError('withMessagesLogic setupListeners'));
  return () => release?.();
};

/** The returned function ends them all. */
export const setupListeners = (list: MessagesList, navigation?: FocusSource): Release => {
  const { campaignId, currentUserId } = list.inputs;
  const focus = () => onFocus(list);
  const blur = () => onBlur(list);
  const releases = [
    syncDataListener(
      CHAT_HAVE_FOCUS,
      hasFocus => {
        list.chatFocused = !!hasFocus;
        if (hasFocus) focus();
        else blur();
      },
      true,
    ),
    ...(isWeb ? focusedListenerWeb(focus, blur) : focusedListenerNative(navigation, focus, blur)),
    onAppStateChange(state => (state === 'active' ? focus() : blur())),
    chatLastSeqListener(campaignId, currentUserId, REMOTE_OPTIONS, seq => setLastSeq(list, seq)),
    campaignLastSyncMessageListener(campaignId, message => setLastMessage(list, message)),
    followChanges(list),
    followUnderway(campaignId, changes => {
      // Not stored yet: a window that must be loaded anew for it waits until it can find it.
      if (list.drawn.phase === 'following') list.follow(changes);
    }),
  ];
  return () => {
    for (const release of releases) release();
  };
};
