/*
 * Makes a command out of each entry in DECISIONS, so that the host can decide about a report, a
 * campaign or a user from the terminal. A run first finds its target, then checks that the
 * decision fits it, and without the confirming flag stops at a description of the effects. With
 * the flag the same target and message go to decide. Both ways share the checks, so what cannot be
 * done is refused in the preview already.
 */
import { LFP_TYPES, type LfpType, type ModerationAction } from '../../src/core/constants';
import { generateFirestoreId } from '../../src/core/ids';
import { getCampaign } from '../operations/campaigns/changeCampaign';
import type { Call } from '../operations/cloud';
import { getRewards } from '../operations/moderation/alignment';
import type { Subject } from '../operations/moderation/content';
import { decide } from '../operations/moderation/decide';
import { DECISIONS } from '../operations/moderation/decisions';
import type { Report } from '../operations/reports/report';
import { getUser } from '../operations/users';
import { type Command, CommandError, describeUser, findUser } from './command';
import type { Host } from './host';
import { findReport, listFeedback, listReports } from './reports';

/**
 * The host's clock gives milliseconds and a Call wants a Date, hence the wrapping of now.
 */
const getCall = ({ cloud, now }: Host): Call => ({
  cloud,
  uid: '',
  now: () => new Date(now()),
  id: generateFirestoreId,
  isDev: false,
});

interface Target {
  subject: Subject;
  reportId?: string;
  report?: Report;
}

/**
 * The order settles what a word means: a report first, then a campaign, then a user. A word that
 * begins like a report but matches none makes findReport throw, so a mistyped report never ends up
 * as a user.
 */
const findTarget = async (host: Host, who = ''): Promise<Target> => {
  const found = await findReport(host, who);
  if (found) return { subject: found.report, ...found };
  const campaign = /^[\w-]+$/.test(who) ? await getCampaign(host.cloud, who) : undefined;
  // A campaign without an owner has nobody to hold to account, so the word is then tried as a
  // user.
  if (campaign?.owner) {
    const subject = { userId: campaign.owner, campaignId: who, name: campaign.name ?? '' };
    return { subject: { context: 'campaign', ...subject } };
  }
  const userId = await findUser(host, who);
  return { subject: { context: 'user', userId, name: (await getUser(host.cloud, userId))?.name ?? '' } };
};

const describePoints = ({ lc, ge }: { lc: number; ge: number }) => `${lc} for law and ${ge} for good`;

/** What a decision will do, for the host to read before. */
const describe = async (
  host: Host,
  command: ModerationAction,
  { subject, report }: Target,
  message: string,
) => {
  const { says, tells, hasMail, report: verdict } = DECISIONS[command];
  const reported = await describeUser(host, subject.userId);
  const isPerson = subject.context === 'user';
  const about = isPerson ? reported : `${reported}, for the ${subject.context} "${subject.name}"`;
  // When the reporter is to be told, this needs a report and stays undefined without one. Any
  // other value of tells names the reported person, and without a value nobody is told and the
  // line is left out.
  const told =
    tells === 'reporter' ? report && (await describeUser(host, report.reporterId)) : tells && reported;
  const lines = [`This ${says} ${about}.`];
  if (told) {
    const ways = hasMail ? 'in the app, by push and by mail' : 'in the app and by push';
    lines.push(`${told} is told ${ways}${message ? `: "${message}"` : ', without a reason: add one.'}`);
  }
  // Points are announced only for a report that has no decision yet; for one that was answered
  // before, the line further down says how. The reported person's points are shown only when the
  // report counts as right.
  if (report && verdict && !report.decision) {
    const rewards = getRewards(report, verdict === 'right');
    lines.push(`${await describeUser(host, report.reporterId)} gets ${describePoints(rewards.reporter)}.`);
    if (verdict === 'right') lines.push(`${reported} gets ${describePoints(rewards.reported)}.`);
  }
  if (report?.decision) lines.push(`The report was answered before: ${DECISIONS[report.decision].word}.`);
  return [...lines, 'Add --yes to do it.'];
};

/**
 * Only the typed word is put in lower case, so the values in LFP_TYPES must be lower case
 * themselves to be found.
 */
const readType = (word = ''): LfpType => {
  const type = Object.values(LFP_TYPES).find(known => known === word.toLowerCase());
  if (!type) throw new CommandError(`Name the type: ${Object.values(LFP_TYPES).join(', ')}.`);
  return type;
};

const createCommand = (command: ModerationAction): Command => {
  const { says, contexts, tells } = DECISIONS[command];
  const hasType = command === 'changeLfpType';
  // What is only about a report cannot be decided without one.
  const needsReport = tells !== 'reported' || contexts?.[0] === 'message';
  // A decision with nobody to tell needs a report too, because an undefined tells also differs
  // from "reported". WHO therefore stands only where the reported person is told and the first
  // context is not a message.
  const usage = [needsReport ? 'REPORT' : 'WHO', hasType && Object.values(LFP_TYPES).join('|')];
  return {
    usage: [...usage, tells && '[message]'].filter(Boolean).join(' '),
    help: `${says} …`,
    run: async (host, [who, ...rest], yes) => {
      const target = await findTarget(host, who);
      const { subject, reportId, report } = target;
      if (needsReport && !report) throw new CommandError(`Name a report, as "reports" lists them.`);
      if (contexts && !contexts.includes(subject.context)) {
        throw new CommandError(`This cannot be done to a ${subject.context}.`);
      }
      // This has to come before the message is joined: shift takes the type out of the words, and
      // what remains is the message. For "WHO type too loud" the message is "too loud".
      const type = hasType ? readType(rest.shift()) : undefined;
      const message = rest.join(' ');
      // Nothing has been written up to here, so a run without the flag changes nothing.
      if (!yes) return describe(host, command, target, message);
      await decide(getCall(host), { command, subject, reportId, message, type });
      return ['Done. The news goes out as soon as the server runs.'];
    },
  };
};

/** All that the host can do about people and what they write. */
export const MODERATION_COMMANDS: Record<string, Command> = {
  reports: {
    usage: '[REPORT]',
    help: 'lists the open reports, or shows one with all that is needed to judge it',
    run: listReports,
  },
  feedback: { help: 'lists what people wrote with the contact form, the newest first', run: listFeedback },
  ...Object.fromEntries(
    (Object.keys(DECISIONS) as ModerationAction[]).map(command => [
      DECISIONS[command].word,
      createCommand(command),
    ]),
  ),
};
