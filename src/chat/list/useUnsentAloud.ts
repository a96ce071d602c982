import { useEffect, useRef, useState } from 'react';
import { getSyncTimestamp } from '../../core/clock';
import { useIsConnected } from '../../core/connectivity';
import { MESSAGE_STATUS } from '../../core/constants';
import { useUserId } from '../../core/store';
import { MINUTE } from '../../core/time';
import { type TextKey, useTranslation } from '../../i18n';
import { say } from '../../platform/say';
import { checkIsWaiting, useIsLate } from '../message/waiting';
import type { ListRow } from './logic/rows';

/** Of several that are written in a row it is said once. */
const useNewestAloud = (rows: readonly ListRow[], text: TextKey) => {
  const { t } = useTranslation();
  const newest = Math.max(0, ...rows.map(({ changedAt }) => Number(changedAt ?? 0)));
  const toldAt = useRef(0);
  useEffect(() => {
    if (!newest) toldAt.current = 0;
    else if (Date.now() - toldAt.current > MINUTE) {
      toldAt.current = Date.now();
      say(t(text));
    }
  }, [newest, text, t]);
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
  useNewestAloud(isHeldUp ? waiting : [], 'client:chat.message.marks.waiting');
  useNewestAloud(
    written.filter(({ status }) => status === MESSAGE_STATUS.ERROR),
    'client:chat.message.errorSendingMessage',
  );
};
