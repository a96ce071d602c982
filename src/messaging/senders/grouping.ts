import { SYSTEM_TYPES } from '../../core/constants';
import type { Maybe } from '../permissions/roles';

interface MessageRow {
  sTime?: Date | number | string | null;
  player?: string | null;
  character?: string | null;
  dice?: boolean | null;
  system?: string | null;
}

/** In the time zone of the device. A time that is missing or can't be read shares its day with none. */
export const isSameDay = (message: MessageRow, previous: Maybe<MessageRow>) => {
  const [day, previousDay] = [message.sTime, previous?.sTime].map(time =>
    new Date(time ?? Number.NaN).setHours(0, 0, 0, 0),
  );
  return day === previousDay;
};

/** Whether a message begins a new group; `previous` is the row shown just above it. */
export const shouldShowHeader = (message: MessageRow, previous: Maybe<MessageRow>) =>
  !previous ||
  // The unread separator is a copy of the message above it.
  (!!previous.system && previous.system !== SYSTEM_TYPES.NEW) ||
  !isSameDay(message, previous) ||
  !!message.dice ||
  message.player !== previous.player ||
  (message.character || '') !== (previous.character || '');
