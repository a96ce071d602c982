import {
  LFP_TYPES,
  type LfpType,
  type ModerationAction,
  NOTIFICATION_TYPES,
} from '../../../src/core/constants';
import type { AlignmentPoints } from '../../../src/core/records';
import { type Call, type Cloud, serverTime } from '../cloud';
import { addJob } from '../jobs';
import { activityPath } from '../paths';
import { changes, newRecord } from '../records';
import { type Report, reportPath } from '../reports/report';
import { getUser } from '../users';
import { getRewards, openAlignment } from './alignment';
import type { News } from './announceDecision';
import type { Subject } from './content';
import { DECISIONS } from './decisions';

interface Ruling {
  command: ModerationAction;
  subject: Subject;
  reportId?: string;
  /** The host's own words to who is told. */
  message?: string;
  /** Of a listing that gets another one. */
  type?: LfpType;
}

/** The points that a report moves, by the users. */
const getMoves = (report: Report, isRight: boolean): Record<string, Required<AlignmentPoints>> => {
  const { reporter, reported } = getRewards(report, isRight);
  return { [report.reporterId]: reporter, [report.userId]: reported };
};

/** Who has left is neither told nor judged. */
const filterPresent = async (cloud: Cloud, userIds: readonly string[]) => {
  const users = await Promise.all(userIds.map(userId => getUser(cloud, userId)));
  return userIds.filter((_, i) => users[i] && !users[i].deleted);
};

/**
 * Carries out what the host has decided: the change itself, then in one commit the record that tells the person, the
 * points, the end of the report, and the job that sends the news. Of several decisions on one report the first moves the
 * points.
 */
export const decide = async (
  call: Call,
  { command, subject, reportId, message = '', type = LFP_TYPES.RPG }: Ruling,
) => {
  const { cloud } = call;
  const { change, tells, report: verdict } = DECISIONS[command];
  await change?.(call, subject, type);
  const activityId = call.id();
  await cloud.transaction(async transaction => {
    const report = reportId
      ? ((await transaction.get(reportPath(reportId))) as Report | undefined)
      : undefined;
    const moves = report && !report.decision && verdict ? getMoves(report, verdict === 'right') : {};
    const moved = await filterPresent(cloud, Object.keys(moves));
    const told = tells === 'reporter' ? report?.reporterId : tells && subject.userId;
    const [userId] = await filterPresent(cloud, told ? [told] : []);
    const alignment = moved.length ? await openAlignment(cloud, transaction, moved) : undefined;

    alignment?.write(moves);
    if (report && reportId) {
      transaction.update(reportPath(reportId), changes({ decision: command, decidedAt: serverTime }));
    }
    const { context, campaignId, name } = subject;
    if (userId) {
      const activity = {
        command,
        // The app calls a listing the reader's own, which it is not to who has reported it.
        context: context === 'lfp' && tells === 'reporter' ? 'campaign' : context,
        message,
        unread: true,
        type: NOTIFICATION_TYPES.MODERATION,
        alignmentChange: moves[userId] ?? null,
        data: campaignId ? { [context === 'lfp' ? 'lfp' : 'campaign']: { name }, campaignName: name } : {},
      };
      transaction.set(activityPath(userId, activityId), newRecord(activity));
    }
    const args: News = { command, context, name, message, type, userId: userId ?? null, moved };
    addJob(call, transaction, { kind: 'announceDecision', at: call.now(), args });
  });
};
