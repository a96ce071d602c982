import { TEXT_APPEARANCES, TEXT_CATEGORIES, TEXT_STATUS } from './text';

export const HEADER_TITLE_CATEGORY = TEXT_CATEGORIES.S1;
export const HEADER_TITLE_APPEARANCE = TEXT_APPEARANCES.DEFAULT;
export const HEADER_TITLE_STATUS = TEXT_STATUS.BASIC;
export const HEADER_SUBTITLE_CATEGORY = TEXT_CATEGORIES.C1;
export const HEADER_SUBTITLE_APPEARANCE = TEXT_APPEARANCES.HINT;
export const HEADER_SUBTITLE_STATUS = TEXT_STATUS.BASIC;

/** The background is the theme's "backgroundBasicColor" with this number. */
export const HEADER_LEVEL = 1;

export const HIDE_HEADER_SHADOW_STYLES = {
  shadowColor: 'transparent',
  elevation: 0,
  borderBottomWidth: 0,
} as const;
export const HEADER_DEFAULT_STYLE = { ...HIDE_HEADER_SHADOW_STYLES };
