import {
  ALIGNMENTS_CHAOS_LAW,
  ALIGNMENTS_EVIL_GOOD,
  getAlignmentName,
  MAX_ALIGNMENT,
} from '../../core/constants';
import type { AlignmentPoints } from '../../core/records';
import { t } from '../../i18n';

/** The names of both axes. Whoever has no points is neutral. */
export const getAligmentStatus = ({ lc, ge }: AlignmentPoints = {}) => ({
  lc: getAlignmentName(ALIGNMENTS_CHAOS_LAW, lc),
  ge: getAlignmentName(ALIGNMENTS_EVIL_GOOD, ge),
});
export type AlignmentStatus = ReturnType<typeof getAligmentStatus>;

const capitalize = (text: string) => text.replace(/(?<!\S)\S/g, letter => letter.toUpperCase());

/** The middle of both axes has a name of its own in most languages. */
export const getAligmentName = ({ lc, ge }: AlignmentStatus) =>
  capitalize(
    lc === ge
      ? t('shared:alignments.trueNeutral')
      : `${t(`shared:alignments.${lc}`)} ${t(`shared:alignments.${ge}`)}`,
  );

export const getNormalizedAlignment = (score = 0) => Math.min(Math.max(score, -MAX_ALIGNMENT), MAX_ALIGNMENT);

/** What a box from the chart's top left corner leaves free, so that its middle is the place of these points. */
export const getDotPosition = ({ lc, ge }: AlignmentPoints = {}) =>
  ({ right: `${getNormalizedAlignment(lc)}%`, bottom: `${getNormalizedAlignment(ge)}%` }) as const;
