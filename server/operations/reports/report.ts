import pick from 'lodash/pick';
import pickBy from 'lodash/pickBy';
import {
  type ModerationAction,
  REPORT_CONTEXT_AREAS,
  REPORT_TYPES,
  type ReportArea,
  type ReportContext,
} from '../../../src/core/constants';
import { ERROR_CODES } from '../../../src/core/errorCodes';
import { REPORTS } from '../../../src/core/paths';
import { listOf, oneOf, optional, readArgs, refuseArgument, text } from '../args';
import { type Data, type Operation, Refusal } from '../cloud';
import { copyPicture } from '../pictures/files';
import { newRecord } from '../records';
import { EVIDENCE, type Evidence } from './evidence';

/** Under the report's id, for as long as there is the report. */
export const reportPictures = (reportId: string) => `${REPORTS}/${reportId}`;
export const reportPath = (reportId: string) => `${REPORTS}/${reportId}`;

export interface Report extends Omit<Evidence, 'picture'> {
  context: ReportContext;
  areas: ReportArea[];
  reason: string;
  subReason?: string | null;
  reporterId: string;
  /** The link of a copy. */
  picture?: string | null;
  /** What the host has done about it; until then it is open. */
  decision?: ModerationAction | null;
  decidedAt?: Date;
  _createdAt: Date;
}

const readReport = (context: ReportContext, args: Data) => {
  const allowed = Object.fromEntries(REPORT_CONTEXT_AREAS[context].map(area => [area, area]));
  const { areas, reason, subReason } = readArgs(args, {
    areas: listOf(oneOf<ReportArea>(allowed), REPORT_CONTEXT_AREAS[context].length),
    reason: text(100),
    subReason: optional(text(100)),
  });
  const type = REPORT_TYPES.find(({ id }) => id === reason);
  const isKnown = !subReason || type?.subTypes.some(({ id }) => id === subReason);
  if (!type || !isKnown || areas.length === 0) refuseArgument('Something is missing in this report.');
  return { areas: [...new Set(areas)], reason, subReason: subReason || null };
};

/**
 * Keeps a report for the host, with a copy of what it is about. While it is open, another one by the same person about
 * the same thing takes its place: a repeated call must not count twice.
 */
export const reportContent =
  (context: ReportContext): Operation =>
  async (call, args) => {
    const { cloud, uid } = call;
    const given = readReport(context, args);
    const { picture, ...evidence } = await EVIDENCE[context](call, args);
    if (evidence.userId === uid) throw new Refusal('failed-precondition', ERROR_CODES.ZUND_SAME_USER);
    const subject = pickBy(pick(evidence, 'userId', 'campaignId', 'messageId'));

    const reportId = call.id();
    const report = {
      ...pickBy(evidence, value => value !== undefined),
      texts: pickBy(evidence.texts),
      ...given,
      context,
      reporterId: uid,
      decision: null,
      picture: picture ? await copyPicture(call, picture, reportPictures(reportId)) : null,
    };
    const earlier = await cloud.transaction(async transaction => {
      const found = await transaction.query({
        from: REPORTS,
        where: [
          ['reporterId', '==', uid],
          ['context', '==', context],
          ['decision', '==', null],
          ...Object.entries(subject).map(([name, value]): [string, '==', unknown] => [name, '==', value]),
        ],
      });
      for (const { path } of found) transaction.remove(path);
      transaction.set(reportPath(reportId), newRecord(report));
      return found;
    });
    for (const { id } of earlier) await cloud.files.removeAll(reportPictures(id));
  };
