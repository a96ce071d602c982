/*
 * Ties a chat's message logic, which lives outside React, to the components that draw it. The
 * logic is made once per mount; it asks for a redraw through `onDraw`, and each render reads a
 * fresh picture from `getDrawn()`. Effects hand it changed inputs, the opening, the drawer and
 * word of every finished drawing. The view comes in as a parameter, with the adapter that fits it,
 * and reports back through `logic.calls` and its ref.
 */
import { type ComponentType, memo, useEffect, useLayoutEffect, useReducer, useState } from 'react';
import { afterPaint } from '../../ui/afterPaint';
import { PinnedMessage } from '../../ui/campaigns';
import { View } from '../../ui/kit';
import type { ChatSettings } from '../message';
import { useFollowTutorial } from '../tutorial';
import { ChatScrollToPresent } from './ChatScrollToPresent';
import { ListCover } from './ListCover';
import { checkIsLoading, createMessagesLogic, type ListInputs } from './logic';
import type { DirectionAdapter } from './logic/directions';
import type { FocusSource } from './logic/listeners';
import { MembersTypingBar } from './MembersTypingBar';
import { NewMessagesAloud } from './NewMessagesAloud';
import type { ListViewProps } from './types';

export interface ChatMessagesListProps extends ListInputs {
  /** A deleted campaign has neither a pinned message nor people who type. */
  isDeleted?: boolean;
  /** A drawer covers the chat. */
  isAnyDrawerOpen?: boolean;
  hasMembersOnline?: boolean;
  /** Of the chat's route. */
  navigation?: FocusSource;
  chatSettings: ChatSettings;
  /** They stand on the screen. */
  onMessagesSeen?: () => void;
}

/** The message list of one chat: mount it anew for another. */
export const withMessagesLogic = (MessagesView: ComponentType<ListViewProps>, adapter: DirectionAdapter) => {
  function ChatMessagesListBase(props: ChatMessagesListProps) {
    const { campaignId, currentUserId, isNewContact, isDeleted } = props;
    const { isAnyDrawerOpen, hasMembersOnline, chatSettings, onMessagesSeen } = props;
    // Keeps the value of the first render: a later `navigation` prop is ignored, so the effect
    // that opens the list does not run again for it.
    const [navigation] = useState(props.navigation);
    const [, redraw] = useReducer((count: number) => count + 1, 0);
    // The initialiser runs at mount alone, so these inputs are just the first ones; later values
    // arrive through `setInputs`.
    const [logic] = useState(() =>
      createMessagesLogic({
        inputs: { campaignId, currentUserId, isNewContact },
        adapter,
        onDraw: redraw,
      }),
    );
    // Must stand before the effect that opens: effects of one component run in the order they are
    // written, so `open` finds the current inputs.
    useLayoutEffect(() => {
      logic.setInputs({ campaignId, currentUserId, isNewContact });
    }, [logic, campaignId, currentUserId, isNewContact]);
    useLayoutEffect(() => logic.open(navigation), [logic, navigation]);
    useEffect(() => logic.onDrawer(!!isAnyDrawerOpen), [logic, isAnyDrawerOpen]);
    // Without a dependency list on purpose: it runs after each commit of this component, when the
    // rows are in place and can be measured or scrolled.
    useLayoutEffect(() => logic.onDrawn());
    useFollowTutorial(campaignId, logic.onPressScrollToPresent);

    const drawn = logic.getDrawn();
    const { phase, visibleMessages, atBottom } = drawn;
    const loading = checkIsLoading(phase);
    // What `afterPaint` returns becomes the clean-up, run when loading starts again, the callback
    // changes or the list goes. A callback with a new identity at each render would be called
    // again each time.
    useEffect(
      () => (loading || !onMessagesSeen ? undefined : afterPaint(onMessagesSeen)),
      [loading, onMessagesSeen],
    );
    return (
      <View flex>
        <NewMessagesAloud
          rows={visibleMessages}
          isUpToDate={phase === 'following'}
          showRollResult={chatSettings.showRollResult}
        />
        {!isDeleted && <PinnedMessage campaignId={campaignId} />}
        <MessagesView {...drawn} {...logic.calls} chatSettings={chatSettings} ref={logic.setView} />
        {!isDeleted && !isNewContact && hasMembersOnline && <MembersTypingBar campaignId={campaignId} />}
        <ChatScrollToPresent
          campaignId={campaignId}
          loading={loading || !visibleMessages.length || !!isNewContact}
          isAtBottom={!!atBottom && phase === 'following'}
          onPressScrollToPresent={logic.onPressScrollToPresent}
          onPressScrollToLastUnread={logic.onPressScrollToLastUnread}
        />
        {loading && <ListCover />}
      </View>
    );
  }
  // Props are compared shallowly, so a `chatSettings` object built anew at each render of the
  // parent defeats this.
  return memo(ChatMessagesListBase);
};
