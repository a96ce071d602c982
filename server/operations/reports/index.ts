/*
 * Connects reporting to the app: the report calls are all reportContent, bound to different
 * contexts that decide which evidence is read and which areas are allowed. When an account ends,
 * forgetReports clears what was reported of it.
 */
import { REPORTS } from '../../../src/core/paths';
import type { Call } from '../cloud';
import type { Feature } from '../feature';
import { removeAlignment } from '../moderation/alignment';
import { announceDecision } from '../moderation/announceDecision';
import { banPath } from '../paths';
import { removeCollection } from '../removal';
import { markAllRead } from './markAllRead';
import { reportContent, reportPictures } from './report';

/** With the account goes what others have reported of it; of a banned one it is what the ban stands on. */
const forgetReports = async ({ cloud, uid }: Call) => {
  // Leaves before both removals, so a banned user's alignment stays along with the reports.
  if (await cloud.get(banPath(uid))) return;
  // Matches the one reported; reports this user made about others carry the id in reporterId and
  // stay.
  await removeCollection(cloud, { from: REPORTS, where: [['userId', '==', uid]] }, ({ id }) =>
    cloud.files.removeAll(reportPictures(id)),
  );
  await removeAlignment(cloud, uid);
};

export const reports = {
  forUsers: {
    REPORT_CAMPAIGN: reportContent('campaign'),
    REPORT_LFP: reportContent('lfp'),
    REPORT_MESSAGE: reportContent('message'),
    REPORT_USER: reportContent('user'),
    USER_MARK_ALL_ACTIVITY_READ: markAllRead,
  },
  endAccount: forgetReports,
  jobs: { announceDecision },
} satisfies Feature;
