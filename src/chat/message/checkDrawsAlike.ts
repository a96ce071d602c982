import isEqual from 'lodash/isEqual';
import omit from 'lodash/omit';
import pick from 'lodash/pick';
import type { ChatMessageProps } from './ChatMessage';

/** Of a message these change without a change of its looks, the first of them with every message that is read. */
const UNSEEN = ['read', 'seq', 'changedAt', 'serverAt', 'serverData'] as const;
/** Of the row above only this decides how a message looks. */
const ABOVE = ['system', 'sTime', 'dice', 'player', 'character'] as const;

/** A list has many rows and redraws them all at each change: only those that look different need the work. */
export const checkDrawsAlike = (before: ChatMessageProps, now: ChatMessageProps) =>
  (before.currentMessage === now.currentMessage ||
    isEqual(omit(before.currentMessage, UNSEEN), omit(now.currentMessage, UNSEEN))) &&
  (before.previousMessage === now.previousMessage ||
    isEqual(pick(before.previousMessage, ABOVE), pick(now.previousMessage, ABOVE))) &&
  isEqual(before.chatSettings, now.chatSettings);
