import { useEffect, useRef, useState } from 'react';
import { getSyncTimestamp } from '../../core/clock';
import { useIsConnected } from '../../core/connectivity';
import { MESSAGE_STATUS } from '../../core/constants';
import { useUserId } from '../../core/store';
import { MINUTE, SECOND } from '../../core/time';
import { type TextKey, useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import { checkIsWaiting, useIsLate } from '../message/waiting';
import type { ListRow } from './logic/rows';

/** Of several that come in a row, with pauses below `pause`, it is said once. */
const useNewestAloud = (rows: readonly ListRow[], text: TextKey, pause: number) => {
  const { t } = useTranslation();
  const newest = Math.max(0, ...rows.map(({ changedAt }) => Number(changedAt ?? 0)));
  const told = useRef({ at: 0, newest: 0 });
  useEffect(() => {
    const { at, newest: before } = told.current;
    // The newest may also have been deleted.
    const isNews = newest > before && Date.now() - at > pause;
    told.current = { at: newest && (isNews ? Date.now() : at), newest };
    if (isNews) say(t(text));
  }, [newest, text, pause, t]);
};

/** Tells who writes that it waits for a connection, or was refused: else only a sign in the list shows it. */
export const useUnsentAloud = (rows: readonly ListRow[]) => {
  const me = useUserId();
  // What stood there when the chat was opened is there to read.
  const [openedAt] = useState(getSyncTimestamp);
  const written = rows.filter(({ player, changedAt }) => player === me && changedAt && changedAt >= openedAt);
  const waiting = written.filter(checkIsWaiting);
  const isLate = useIsLate(waiting.length > 0);
  const isHeldUp = useIsConnected() === false || isLate;
  useNewestAloud(isHeldUp ? waiting : [], 'client:chat.message.marks.waiting', MINUTE);
  useNewestAloud(
    written.filter(({ status }) => status === MESSAGE_STATUS.ERROR),
    'client:chat.message.errorSendingMessage',
    // A connection that returns may bring several at once. Else each is news.
    3 * SECOND,
  );
};
