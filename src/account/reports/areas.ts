/*
 * Turns the areas that belong to a context into labelled options for a form. REPORT_CONTEXT_AREAS
 * decides which there are and in which order, and LABELS only names them.
 */
import {
  REPORT_AREAS,
  REPORT_CONTEXT_AREAS,
  type ReportArea,
  type ReportContext,
} from '../../core/constants';
import { type TextName, useTranslation } from '../../i18n';

const { IMAGE, DESCRIPTION, NAME, PINNED, TEXT, LISTING } = REPORT_AREAS;

type AreaText = TextName<'client:report.areas'>;

const CAMPAIGN = {
  [IMAGE]: 'campaignImage',
  [DESCRIPTION]: 'campaignDescription',
  [LISTING]: 'campaignListing',
  [NAME]: 'campaignName',
  [PINNED]: 'campaignPinned',
} as const;
/**
 * A context without an entry does not compile; an area without a label is left out of the options.
 */
const LABELS: Record<ReportContext, Partial<Record<ReportArea, AreaText>>> = {
  user: { [NAME]: 'userName', [IMAGE]: 'userImage' },
  campaign: CAMPAIGN,
  lfp: CAMPAIGN,
  message: { [TEXT]: 'messageText', [IMAGE]: 'messageImage' },
};

/** The parts that can be reported, in order and by name; none for what the address of the page made up. */
export const useReportAreaLabels = (context: ReportContext) => {
  const { t } = useTranslation();
  // A plain look-up would also find inherited names such as "constructor". The empty list keeps
  // LABELS from being read with an unknown context, which would throw.
  const areas = Object.hasOwn(REPORT_CONTEXT_AREAS, context) ? REPORT_CONTEXT_AREAS[context] : [];
  return areas.flatMap(area => {
    const text = LABELS[context][area];
    return text ? [{ value: area, label: t(`client:report.areas.${text}`) }] : [];
  });
};
