import { onDisconnect, ref, serverTimestamp, set } from 'firebase/database';
import { useEffect, useMemo } from 'react';
import { logEvent } from '../../core/analytics';
import { getDatabase } from '../../core/cloud/data';
import { catchInternalError } from '../../core/errors';
import { CAMPAIGNS, MEMBERS_DATA } from '../../core/paths';
import { getUserId } from '../../core/store';
import { useLatest } from '../../ui/form/fieldHooks';

const getTypingDbRef = (campaignId: string) =>
  ref(getDatabase(), `${CAMPAIGNS}/${campaignId}/${MEMBERS_DATA}/${getUserId()}/lt`);

const createStamp = (campaignId: string) => {
  let isTyping = false;
  const handleError = catchInternalError('ChatInputToolbar updateTypingStatus');
  return {
    change: (next: boolean) => {
      if (next === isTyping) return;
      isTyping = next;
      logEvent(next ? 'CHAT_TYPING_STARTED' : 'CHAT_TYPING_STOPPED');
      const stamp = getTypingDbRef(campaignId);
      // Who loses the connection can't tell any more that they stopped.
      if (next) onDisconnect(stamp).remove().catch(handleError);
      set(stamp, next ? serverTimestamp() : null).catch(handleError);
    },
    /** The server may not know yet that the page is gone which left one behind. */
    clear: () => {
      if (!isTyping) set(getTypingDbRef(campaignId), null).catch(handleError);
    },
  };
};

/** Tells the other members when the user types, if any is there to see it at the start. */
export const useTypingStamp = (campaignId: string, hasMembersOnline: boolean) => {
  const hasReaders = useLatest(hasMembersOnline);
  const stamp = useMemo(() => createStamp(campaignId), [campaignId]);
  useEffect(() => () => stamp.change(false), [stamp]);
  useEffect(() => {
    if (hasMembersOnline) stamp.clear();
  }, [stamp, hasMembersOnline]);
  return useMemo(
    () => ({
      start: () => {
        if (hasReaders.current) stamp.change(true);
      },
      stop: () => stamp.change(false),
    }),
    [stamp, hasReaders],
  );
};
