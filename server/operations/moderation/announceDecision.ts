import {
  type ModerationAction,
  NOTIFICATION_HANDLES,
  NOTIFICATION_TYPES,
  type ReportContext,
} from '../../../src/core/constants';
import type { TextName } from '../../../src/i18n/keys';
import { translate } from '../../../src/i18n/server';
import type { Cloud } from '../cloud';
import type { Job } from '../jobs';
import { sendPush } from '../push';
import { getPrivateUser, getUser } from '../users';
import { publishAlignment } from './alignment';
import { DECISIONS, type MailedAction } from './decisions';

/** What `decide` leaves to be told. */
export type News = {
  command: ModerationAction;
  context: ReportContext;
  name: string;
  message: string;
  type: string;
  userId: string | null;
  moved: string[];
};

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
  const news = args as News;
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
