/*
 * Finds, lists and shows the reports of users, and lists what came in by the contact form. A
 * report goes by a short name made from the start of its id, and findReport turns such a name back
 * into the stored report. The list prints these names, and the moderation commands accept them
 * through the same function. Times are printed in UTC.
 */
import { REPORT_TYPES } from '../../src/core/constants';
import { FEEDBACKS, REPORTS } from '../../src/core/paths';
import client from '../../src/i18n/en/client.json';
import type { Found } from '../operations/cloud';
import type { Report } from '../operations/reports/report';
import { getUser } from '../operations/users';
import { alignColumns, type Command, CommandError, describeUser } from './command';
import type { Host } from './host';

/** How a report is named: short, and never a user's name by chance. */
const MARK = 'report-';
/**
 * An id Ab3dE6gH9kLm becomes report-Ab3dE6gH. Eight characters need not be unique, which is why
 * findReport counts its matches.
 */
const getShortName = (reportId: string) => `${MARK}${reportId.slice(0, 8)}`;

/**
 * The cast checks nothing: the fields are taken to be as they were stored.
 */
const toReport = ({ id, data }: Found) => ({ reportId: id, report: data as unknown as Report });

/** Nothing when the word names no report at all. */
export const findReport = async ({ cloud }: Host, word = '') => {
  // Undefined means that the word is no report's name and may be something else. A word with the
  // mark that fits no report throws instead, so callers must tell the two apart.
  if (!word.startsWith(MARK)) return undefined;
  const start = word.slice(MARK.length);
  // Reports that were already decided are searched as well, so they can still be shown. The id may
  // be typed longer than the short name, or shorter while it stays unambiguous. The bare mark
  // leaves an empty start, which matches nothing.
  const found = (await cloud.query({ from: REPORTS })).filter(({ id }) => start && id.startsWith(start));
  const [only] = found;
  // Two matches are refused like none, since a decision about the wrong report would be worse than
  // asking again.
  if (!only || found.length > 1) throw new CommandError(`There is no report "${word}".`);
  return toReport(only);
};

const getReasons = ({ reason, subReason }: Report) => {
  const type = REPORT_TYPES.find(({ id }) => id === reason);
  const detail = type?.subTypes.find(({ id }) => id === subReason);
  // Labels are keys with dots, of which the first part is skipped: "a.b.c" reads c in group b of
  // client.report. A missing label or text gives undefined and is left out of the result.
  const read = (key: string | undefined) =>
    (client.report as unknown as Record<string, Record<string, string>>)[key?.split('.')[1] ?? '']?.[
      key?.split('.')[2] ?? ''
    ];
  return [read(type?.label), read(detail?.label)].filter(Boolean).join(': ');
};

/**
 * Cuts an ISO time down to minutes: 2024-05-03T14:07:09.000Z becomes "2024-05-03 14:07". Whatever
 * is not a Date gives an empty text.
 */
const formatDay = (date: unknown) =>
  date instanceof Date ? date.toISOString().slice(0, 16).replace('T', ' ') : '';

const show = async (host: Host, reportId: string, report: Report) => {
  const { context, userId, reporterId, name, areas, texts, picture, campaignId, messageId } = report;
  // Rows without a value disappear when they are aligned below, so a report about a user shows no
  // line for a campaign, and an empty list of parts shows none either.
  const facts: [string, string | null | undefined][] = [
    ['report', getShortName(reportId)],
    ['at', formatDay(report._createdAt)],
    ['about', `${context} "${name}"`],
    ['of', await describeUser(host, userId)],
    ['by', await describeUser(host, reporterId)],
    ['parts', areas.join(', ')],
    ['reason', getReasons(report)],
    ['campaign', campaignId],
    ['message', messageId],
    ['picture', picture],
    ['answered', report.decision && `${report.decision}, ${formatDay(report.decidedAt)}`],
  ];
  return [
    ...alignColumns(facts.flatMap(([title, value]) => (value ? [[title, value]] : []))),
    '',
    'As it was when it was reported:',
    ...Object.entries(texts).map(([title, value]) => `  ${title}: ${String(value)}`),
  ];
};

export const listReports: Command['run'] = async (host, [word]) => {
  if (word) {
    const found = await findReport(host, word);
    if (!found) throw new CommandError(`Reports are named as "${MARK}…".`);
    return show(host, found.reportId, found.report);
  }
  // An open report is one whose decision is stored as null; the query sorts by time of creation.
  const open = await host.cloud.query({
    from: REPORTS,
    where: [['decision', '==', null]],
    orderBy: [['_createdAt']],
  });
  if (!open.length) return ['There are no open reports.'];
  const rows = await Promise.all(
    open
      .map(toReport)
      .map(async ({ reportId, report }) => [
        getShortName(reportId),
        formatDay(report._createdAt),
        report.context,
        (await getUser(host.cloud, report.userId))?.name ?? '???',
        getReasons(report),
      ]),
  );
  return alignColumns([['report', 'at', 'about', 'of', 'reason'], ...rows]);
};

const MOST = 50;

export const listFeedback: Command['run'] = async ({ cloud }) => {
  const found = await cloud.query({ from: FEEDBACKS, orderBy: [['_createdAt', 'desc']], limit: MOST });
  if (!found.length) return ['Nobody has written yet.'];
  // The text's own lines are indented, which sets them apart from the heading with time, address
  // and context.
  return found.flatMap(({ data }) => [
    `${formatDay(data._createdAt)}  ${String(data.email)}  ${String(data.context)}`,
    ...String(data.text)
      .split('\n')
      .map(line => `  ${line}`),
    '',
  ]);
};
