/** What the list shows: messages of this device, and rows that it makes itself. */
import { getSyncTimestamp } from '../../../core/clock';
import { SYSTEM_TYPES } from '../../../core/constants';
import { BASE_RESERVED_SEQ } from '../../../messaging/queue/sending';
import type { ChatRow as ListRow } from '../../message/types';

export type { ListRow };

const { NEW, NEW_CONTACT, NO_MORE_MESSAGES } = SYSTEM_TYPES;

/** Messages that wait to be sent are numbered far behind the others. */
export const checkIsNumbered = ({ seq }: ListRow) => seq <= BASE_RESERVED_SEQ;

/**
 * Stands on the newer side of the last message that was read, and looks like a part of its group. Its text is the count of
 * unread messages, or false where that is not known.
 */
export const getNewMessageSeparator = (
  base: ListRow,
  isAscending: boolean,
  text: number | false,
): ListRow => ({
  ...base,
  // A line about the campaign begins no group: whoever speaks after it is named.
  player: base.system ? undefined : base.player,
  key: NEW,
  system: NEW,
  sTime: new Date((base.sTime ?? getSyncTimestamp()).getTime() - 1),
  seq: base.seq + (isAscending ? -0.5 : 0.5),
  text,
});

const getPseudoRow = (system: typeof NEW_CONTACT | typeof NO_MORE_MESSAGES) =>
  ({ key: system, system, sTime: new Date(0), seq: 0 }) as ListRow;

export const getNewContactMessage = () => getPseudoRow(NEW_CONTACT);
/** @public */
export const getNoMoreMessagesSeparator = () => getPseudoRow(NO_MORE_MESSAGES);
