/** A character's `color` is an index into this list: only ever append. */
export const CHAR_COLORS = [
  '#E54052',
  '#066ED6',
  '#06D6A0',
  '#ED3BC8',
  '#FF6F59',
  '#AC25D6',
  '#F18F01',
  '#574AE2',
  '#04A777',
] as const;

/** The `type` of a sheet-template item. */
export const CHARACTER_SHEET_FIELD_TYPES = {
  SECTION: 'section',
  TEXT: 'text',
  TEXT_AREA: 'text area',
  NUMBER: 'number',
} as const;
export type SheetFieldType = (typeof CHARACTER_SHEET_FIELD_TYPES)[keyof typeof CHARACTER_SHEET_FIELD_TYPES];
