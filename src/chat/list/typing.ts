/*
 * Turns the stamps of the synced database into flags that tell which members are typing. A flag
 * can end by time alone, with no new value from the database, so a timer draws again once the
 * oldest stamp has aged enough. The hook for a single member uses the list hook with a list of
 * one.
 */
import { useEffect, useMemo, useReducer } from 'react';
import { getSyncTimestamp } from '../../core/clock';
import { MINUTE, SECOND } from '../../core/time';
import { useKept, useMemoIsEqual } from '../../data/accessors/memo';
import { syncDb } from '../../data/app';
import { dbCampaignsMembersDataLastTyping } from '../../messaging/chats/references';

/** A burst of typing counts no longer, also when its end was never told. */
export const MAX_TYPING_DURATION_MS = MINUTE;

const getAge = (stamp: number) => getSyncTimestamp().getTime() - stamp;

/** A stamp is the server's time when a burst of typing began. */
export const checkIsTyping = (stamp: number | null | undefined) =>
  !!stamp && getAge(stamp) < MAX_TYPING_DURATION_MS;

const isOther = (a: boolean[], b: boolean[]) => a.length !== b.length || a.some((flag, i) => flag !== b[i]);

/** One flag for each member, in their order. */
export const useMembersTypingList = (campaignId: string, membersIds: string[]) => {
  const refs = useMemoIsEqual(
    () => membersIds.map(memberId => dbCampaignsMembersDataLastTyping(campaignId, memberId)),
    [campaignId, membersIds],
  );
  const [values] = syncDb.useRefsListRemote(refs);
  // The count is a dependency of the effect below, so that a check which changes no flag still
  // starts the next timer.
  const [checks, checkAgain] = useReducer((count: number) => count + 1, 0);
  const stamps = values as readonly (number | null | undefined)[] | undefined;
  const flags = useKept(
    membersIds.map((_, i) => checkIsTyping(stamps?.[i])),
    isOther,
  );

  // Members without a stamp are left out. With none at all this is Infinity, but then no flag is
  // set and no timer uses it.
  const oldest = useMemo(() => Math.min(...(stamps ?? []).filter(stamp => !!stamp).map(Number)), [stamps]);
  const isAnyTyping = flags.includes(true);
  useEffect(() => {
    if (!isAnyTyping) return undefined;
    // A stamp that is 20 seconds old gives 40 + 1 seconds; one already past the limit gives 1.
    const timer = setTimeout(checkAgain, Math.max(0, MAX_TYPING_DURATION_MS - getAge(oldest)) + SECOND);
    return () => clearTimeout(timer);
  }, [isAnyTyping, oldest, checks]);
  return flags;
};

/** @public */
export const useMemberTyping = (campaignId: string, memberId: string) => {
  const membersIds = useMemo(() => [memberId], [memberId]);
  return useMembersTypingList(campaignId, membersIds)[0] ?? false;
};
