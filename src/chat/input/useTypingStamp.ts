import { ref, serverTimestamp, set } from 'firebase/database';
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
  return (next: boolean) => {
    if (next === isTyping) return;
    isTyping = next;
    logEvent(next ? 'CHAT_TYPING_STARTED' : 'CHAT_TYPING_STOPPED');
    set(getTypingDbRef(campaignId), next ? serverTimestamp() : null).catch(
      catchInternalError('ChatInputToolbar updateTypingStatus'),
    );
  };
};

/** Tells the other members when the user types, if any is there to see it at the start. */
export const useTypingStamp = (campaignId: string, hasMembersOnline: boolean) => {
  const hasReaders = useLatest(hasMembersOnline);
  const setTyping = useMemo(() => createStamp(campaignId), [campaignId]);
  useEffect(() => () => setTyping(false), [setTyping]);
  return useMemo(
    () => ({
      start: () => {
        if (hasReaders.current) setTyping(true);
      },
      stop: () => setTyping(false),
    }),
    [setTyping, hasReaders],
  );
};
