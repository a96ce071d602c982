/*
 * Turns a report draft into a call to the callable that matches the kind of content reported. The
 * context picks the callable and the ids that go along, while areas, reason and subReason are
 * built once and shared by the four cases.
 */
import {
  callableReportCampaign,
  callableReportLfp,
  callableReportMessage,
  callableReportUser,
} from '../../core/callables';
import type { RouteParams } from '../../core/routes';
import { getAreas, type ReportDraft } from './draft';

export type Reported = RouteParams['REPORT_CONTENT'];

/**
 * An id that the route params leave out goes to the callable as an empty string, not as undefined.
 */
export const sendReport = (
  { context, userId = '', campaignId = '', lfpId = '', messageId = '' }: Reported,
  draft: ReportDraft,
) => {
  const report = { areas: getAreas(draft), reason: draft.reason, subReason: draft.subReason };
  switch (context) {
    case 'user':
      return callableReportUser({ userId, ...report });
    case 'campaign':
      return callableReportCampaign({ campaignId, ...report });
    case 'lfp':
      return callableReportLfp({ lfpId, ...report });
    case 'message':
      return callableReportMessage({ messageId, campaignId, userId, ...report });
  }
};
