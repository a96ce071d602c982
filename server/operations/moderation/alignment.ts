import { MAX_ALIGNMENT, REPORT_TYPES } from '../../../src/core/constants';
import { ALIGNMENT, USER_ALIGNMENT, ZUND } from '../../../src/core/paths';
import type { AlignmentPoints } from '../../../src/core/records';
import type { Cloud, Reader, Transaction } from '../cloud';
import { followHost } from '../listings/hostListings';
import { userNode } from '../paths';
import { newRecord } from '../records';
import { getUser } from '../users';

type Points = Required<AlignmentPoints>;

const NONE: Points = { lc: 0, ge: 0 };
const add = (a: Points, b: Points): Points => ({ lc: a.lc + b.lc, ge: a.ge + b.ge });
const negate = ({ lc, ge }: Points): Points => ({ lc: 0 - lc, ge: 0 - ge });
const limit = (points: number) => Math.min(Math.max(points, -MAX_ALIGNMENT), MAX_ALIGNMENT);

/** What a report that was right gives its reporter and takes from who was reported. Details weigh in place of their reason. */
const getScores = ({ reason, subReason }: { reason: string; subReason?: string | null }) => {
  const type = REPORT_TYPES.find(({ id }) => id === reason);
  const detail = type?.subTypes.find(({ id }) => id === subReason);
  return detail?.scores ?? type?.scores ?? { reporter: NONE, reported: NONE };
};

/** A wrong report costs its reporter the law that a right one would have earned. */
export const getRewards = (report: Parameters<typeof getScores>[0], isRight: boolean) => {
  const { reporter, reported } = getScores(report);
  return isRight
    ? { reporter, reported: negate(reported) }
    : { reporter: { lc: 0 - reporter.lc, ge: 0 }, reported: NONE };
};

// The documents are what counts, as they change together with what decides about them. What the app reads follows them.

const alignmentPath = (userId: string) => `${USER_ALIGNMENT}/${userId}`;
/** The sum over everybody who was ever given points, and how many they are. */
const SUM = `${ZUND}/${ALIGNMENT}`;

const getPoints = async (reader: Reader, userId: string) =>
  (await reader.get(alignmentPath(userId))) as Points | undefined;
const getSum = async (reader: Reader) => (await reader.get(SUM)) as (Points & { users: number }) | undefined;

/** Reads where users stand; `write` then moves them. */
export const openAlignment = async (cloud: Cloud, transaction: Transaction, userIds: readonly string[]) => {
  const stored = await Promise.all(
    userIds.map(async userId => {
      const known = await getPoints(transaction, userId);
      return {
        userId,
        known,
        points: { ...NONE, ...(known ?? (await getUser(cloud, userId))?.protected?.alignment) },
      };
    }),
  );
  const sum = await getSum(transaction);
  return {
    write: (moves: Readonly<Record<string, Points>>) => {
      let total = { lc: sum?.lc ?? 0, ge: sum?.ge ?? 0 };
      for (const { userId, known, points } of stored) {
        const moved = add(points, moves[userId] ?? NONE);
        const after = { lc: limit(moved.lc), ge: limit(moved.ge) };
        total = add(total, known ? add(after, negate({ lc: known.lc, ge: known.ge })) : after);
        transaction.set(alignmentPath(userId), newRecord(after));
      }
      const users = (sum?.users ?? 0) + stored.filter(({ known }) => !known).length;
      transaction.set(SUM, newRecord({ ...total, users }));
    },
  };
};

/** Brings what the app shows and searches up to the stored points. It may come twice. */
export const publishAlignment = async (cloud: Cloud, userIds: readonly string[]) => {
  const sum = await getSum(cloud);
  if (sum?.users) {
    await cloud.realtime.update({
      [`${ZUND}/${ALIGNMENT}`]: { lc: sum.lc / sum.users, ge: sum.ge / sum.users },
    });
  }
  for (const userId of userIds) {
    const points = await getPoints(cloud, userId);
    if (!points) continue;
    const { lc, ge } = points;
    await cloud.realtime.update({ [`${userNode(userId)}/protected/alignment`]: { lc, ge } });
    await followHost(cloud, userId);
  }
};

/** For the end of an account. */
export const removeAlignment = (cloud: Cloud, userId: string) =>
  cloud.transaction(async transaction => {
    const known = await getPoints(transaction, userId);
    const sum = await getSum(transaction);
    if (!known || !sum) return;
    transaction.remove(alignmentPath(userId));
    transaction.set(SUM, newRecord({ ...add(sum, negate(known)), users: sum.users - 1 }));
  });
