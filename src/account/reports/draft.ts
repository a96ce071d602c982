/*
 * Holds the answers of a report and the rules that follow from them: which pages there are and
 * when one may be left.
 */
import { REPORT_TYPES, type ReportArea } from '../../core/constants';

/** What the user has answered so far. */
export interface ReportDraft {
  /**
   * An area can be present with false; getAreas counts only the true ones.
   */
  areas: Partial<Record<ReportArea, boolean>>;
  reason?: string;
  /**
   * Null after a step back to the reason.
   */
  subReason?: string | null;
}

export const getReason = (id: string | undefined) => REPORT_TYPES.find(reason => reason.id === id);

export const getAreas = ({ areas }: ReportDraft) =>
  (Object.keys(areas) as ReportArea[]).filter(area => areas[area]);

export const PAGES = ['disclaimer', 'areas', 'reason', 'how', 'review'] as const;
type Page = (typeof PAGES)[number];

/** Not every reason can be told more precisely. */
export const getPages = ({ reason }: ReportDraft): readonly Page[] =>
  getReason(reason)?.subTypes.length ? PAGES : PAGES.filter(page => page !== 'how');

/**
 * Pages that ask nothing count as answered, and so does an undefined page.
 */
export const checkIsAnswered = (draft: ReportDraft, page: Page | undefined) => {
  if (page === 'areas') return getAreas(draft).length > 0;
  if (page === 'reason') return !!draft.reason;
  return page !== 'how' || !!draft.subReason;
};
