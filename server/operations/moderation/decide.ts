import {
  LFP_TYPES,
  type LfpType,
  type ModerationAction,
  NOTIFICATION_HANDLES,
  NOTIFICATION_TYPES,
  type ReportContext,
} from '../../../src/core/constants';
import type { AlignmentPoints } from '../../../src/core/records';
import type { TextName } from '../../../src/i18n/keys';
import { translate } from '../../../src/i18n/server';
import { type Call, type Cloud, serverTime } from '../cloud';
import { addJob, type Job } from '../jobs';
import { activityPath } from '../paths';
import { sendPush } from '../push';
import { changes, newRecord } from '../records';
import { type Report, reportPath } from '../reports/report';
import { getPrivateUser, getUser } from '../users';
import { getRewards, openAlignment, publishAlignment } from './alignment';
import type { Subject } from './content';
import { DECISIONS, type MailedAction } from './decisions';

interface Ruling {
  command: ModerationAction;
  subject: Subject;
  reportId?: string;
  /** The host's own words to who is told. */
  message?: string;
  /** Of a listing that gets another one. */
  type?: LfpType;
}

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
    const rewards =
      report && !report.decision && verdict ? getRewards(report, verdict === 'right') : undefined;
    const moves: Record<string, Required<AlignmentPoints>> = report && rewards
      ? { [report.reporterId]: rewards.reporter, [report.userId]: rewards.reported }
      : {};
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
        context,
        message,
        unread: true,
        type: NOTIFICATION_TYPES.MODERATION,
        alignmentChange: moves[userId] ?? null,
        data: campaignId ? { [context === 'lfp' ? 'lfp' : 'campaign']: { name }, campaignName: name } : {},
      };
      transaction.set(activityPath(userId, activityId), newRecord(activity));
    }
    const args = { command, context, name, message, type, userId: userId ?? null, moved };
    addJob(call, transaction, { kind: 'announceDecision', at: call.now(), args });
  });
};

interface News {
  command: ModerationAction;
  context: ReportContext;
  name: string;
  message: string;
  type: string;
  userId: string | null;
  moved: string[];
}

type MailText = TextName<'server:emails'>;

/** A text of the mails, which may name what the decision is about. */
const translateMail = (news: News, locale: string | undefined, key: MailText, userName = '') =>
  translate(locale, `server:emails.${key}`, {
    userName,
    // That of a message is its campaign's, and private chats have none.
    name: news.name || translate(locale, 'server:emails.common.privateChat'),
    context: translate(locale, `shared:reportTypes.${news.context}`),
    type: news.type.toUpperCase(),
  });

/** Asked only of an action that has a mail. */
const getText = ({ command }: News, part: 'subject' | 'body') =>
  `${command as MailedAction}.${part}` as const;

const writeMail = ({ appLink }: Cloud, news: News, userName: string, locale?: string) => {
  const say = (key: MailText) => translateMail(news, locale, key, userName);
  return {
    subject: say(getText(news, 'subject')),
    // The texts are marked up, and these mails are plain.
    text: [
      say('common.hi'),
      say(getText(news, 'body')).replaceAll(/<\/?strong>/g, ''),
      news.message,
      say('common.analysed'),
      `${say('common.terms')}\n${appLink('terms')}`,
      say('common.thankYou'),
      say('common.team'),
    ]
      .filter(Boolean)
      .join('\n\n'),
  };
};

/** The mail goes last, as it is what nobody wants to get twice when an earlier step fails. */
export const announceDecision: Job = async ({ cloud }, args) => {
  const news = args as unknown as News;
  const { userId, command, message } = news;
  await publishAlignment(cloud, news.moved);
  if (!userId) return;
  const { hasMail } = DECISIONS[command];
  const write = (locale?: string) => ({
    title: translate(locale, 'server:notifications.moderation.title'),
    body: hasMail ? translateMail(news, locale, getText(news, 'subject')) : message,
  });
  const data = {
    type: NOTIFICATION_TYPES.MODERATION,
    handler: NOTIFICATION_HANDLES.OPEN_MODERATION_WARNINGS,
  };
  await sendPush(cloud, userId, write, { data });
  const to = hasMail ? (await cloud.accounts.get(userId))?.email : undefined;
  if (!to) return;
  const [user, own] = await Promise.all([getUser(cloud, userId), getPrivateUser(cloud, userId)]);
  await cloud.post.mail({ to, ...writeMail(cloud, news, user?.name ?? '', own?.locale) });
};
