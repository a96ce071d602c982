/** Where a row that is scrolled to should stand. */
export const LIST_ALIGN = { START: 'start', CENTER: 'center', END: 'end' } as const;
export type ListAlign = (typeof LIST_ALIGN)[keyof typeof LIST_ALIGN];

const VIEW_POSITIONS: Record<string, number> = {
  [LIST_ALIGN.START]: 1,
  [LIST_ALIGN.CENTER]: 0.5,
  [LIST_ALIGN.END]: 0,
};

/** In a list that is drawn bottom up. */
export const getViewPositionByAlign = (align?: string) => VIEW_POSITIONS[align ?? ''] ?? -1;

/** @public */
export const getBehaviorByAnimated = (animated?: boolean) => (animated ? 'smooth' : 'auto');
