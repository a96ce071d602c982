export const TEXT_CATEGORIES = {
  H1: 'h1',
  H2: 'h2',
  H3: 'h3',
  H4: 'h4',
  H5: 'h5',
  H6: 'h6',
  S1: 's1',
  S2: 's2',
  P1: 'p1',
  P2: 'p2',
  C1: 'c1',
  C2: 'c2',
  LABEL: 'label',
} as const;
export type TextCategory = (typeof TEXT_CATEGORIES)[keyof typeof TEXT_CATEGORIES];

export const TEXT_APPEARANCES = { DEFAULT: 'default', ALTERNATIVE: 'alternative', HINT: 'hint' } as const;
export type TextAppearance = (typeof TEXT_APPEARANCES)[keyof typeof TEXT_APPEARANCES];

export const TEXT_STATUS = {
  BASIC: 'basic',
  PRIMARY: 'primary',
  SUCCESS: 'success',
  INFO: 'info',
  WARNING: 'warning',
  DANGER: 'danger',
  CONTROL: 'control',
} as const;
export type TextStatus = (typeof TEXT_STATUS)[keyof typeof TEXT_STATUS];

export const TEXT_ALIGN = { LEFT: 'left', CENTER: 'center', JUSTIFY: 'justify', RIGHT: 'right' } as const;
export type TextAlign = (typeof TEXT_ALIGN)[keyof typeof TEXT_ALIGN];

/** The narrator's. */
export const GM_COLOR = '#777777';
