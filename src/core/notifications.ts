/*
 * Turns a notification event into a navigation or a local notification. The handler tests the
 * event's `handler` and `type` against its rules in order, chat messages first. A press opens the
 * screen of the rule that matches, and does nothing when none does. A delivery meets the chat rule
 * alone and, unless that ends it, is reshaped and shown. Navigation and display come in through
 * `actions`; no state is kept between events.
 */
import { CHAT_TYPES, type ChatType } from './chatEnums';
import { NOTIFICATION_HANDLES, NOTIFICATION_TYPES, NOTIFICATIONS_CHANNELS } from './constants';
import { checkPrivateChat } from './privateChat';

export const EventType = { PRESS: 'PRESS', DELIVERED: 'DELIVERED' } as const;

export interface NotificationData {
  type?: string;
  handler?: string;
  campaignId?: string;
  atjId?: string;
  lfpId?: string;
}

export interface DisplayedNotification {
  title?: string;
  body?: string;
  android?: { channelId?: string; count?: number; badgeCount?: number };
  data?: NotificationData;
}

export interface NotificationEvent {
  /** The message as it was pushed; the displayable part lies inside. */
  notification?: { notification?: DisplayedNotification };
  data?: NotificationData;
  foreground: boolean;
  /** Events other than those of `EventType` do nothing. */
  event: string;
}

/** What the app's frame does for a notification. */
interface NotificationActions {
  checkSameCampaignFocused(campaignId?: string): boolean;
  navigateToChat(type: ChatType, campaignId?: string): void;
  navigateToAskedToJoin(campaignId?: string, atjId?: string): void;
  navigateToAskingToJoin(lfpId?: string, atjId?: string): void;
  navigateToModerationWarnings(): void;
  showLocalNotification(notification: DisplayedNotification): Promise<void>;
}

/**
 * Without an id this gives the campaign type, since `checkPrivateChat` answers false for a missing
 * one.
 */
export const getChatType = (campaignId?: string) =>
  checkPrivateChat(campaignId) ? CHAT_TYPES.PRIVATE_CHAT : CHAT_TYPES.CAMPAIGN;

/**
 * A pushed count of 3 becomes `badgeCount` 0 in the foreground and stays 3 otherwise. The
 * overrides must follow the spreads, or the pushed values would win. `data` is taken from the
 * event, even when it is undefined there.
 */
export const prepareLocalNotification = ({
  notification,
  data,
  foreground,
}: NotificationEvent): DisplayedNotification => {
  const displayed = notification?.notification;
  const { channelId, count } = displayed?.android ?? {};
  return {
    ...displayed,
    android: {
      ...displayed?.android,
      channelId: foreground ? NOTIFICATIONS_CHANNELS.NOTIFICATION_CHANNEL_ID : channelId,
      badgeCount: foreground ? 0 : count,
    },
    data,
  };
};

/** Makes the one handler that every notification event goes through; the first rule that acts ends it. */
export const createNotificationHandler =
  (actions: NotificationActions) => async (event: NotificationEvent) => {
    const { type, handler, campaignId, atjId, lfpId } = event.data ?? {};
    const isPress = event.event === EventType.PRESS;
    // Either match is enough, so a push that carries only a `type` or only a `handler` still finds
    // its rule.
    const is = (handle: string, ...types: string[]) => handler === handle || types.includes(type ?? '');

    if (is(NOTIFICATION_HANDLES.OPEN_CHAT, NOTIFICATION_TYPES.NEW_MESSAGE)) {
      // Comes before the test for a press, so it ends deliveries too: a message for the chat in
      // focus brings no notification. For another chat, a delivery falls through to the last step.
      if (actions.checkSameCampaignFocused(campaignId)) return;
      if (isPress) return actions.navigateToChat(getChatType(campaignId), campaignId);
    }
    if (isPress) {
      if (is(NOTIFICATION_HANDLES.OPEN_ASKED_TO_JOIN, NOTIFICATION_TYPES.ASKED_TO_JOIN)) {
        return actions.navigateToAskedToJoin(campaignId, atjId);
      }
      if (
        is(
          NOTIFICATION_HANDLES.OPEN_ASKING_TO_JOIN,
          NOTIFICATION_TYPES.ASKED_TO_JOIN_ACCEPTED,
          NOTIFICATION_TYPES.ASKED_TO_JOIN_REJECTED,
        )
      ) {
        return actions.navigateToAskingToJoin(lfpId, atjId);
      }
      if (is(NOTIFICATION_HANDLES.OPEN_MODERATION_WARNINGS, NOTIFICATION_TYPES.MODERATION)) {
        return actions.navigateToModerationWarnings();
      }
    }
    if (event.event === EventType.DELIVERED)
      await actions.showLocalNotification(prepareLocalNotification(event));
  };
