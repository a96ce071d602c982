/** The bubble and the picture in it share these. */
export const BUBBLE_MAX_WIDTH_PERC = 80;
export const BUBBLE_HEADER_MARGIN_TOP = 15;
/** The avatar overlaps this room above the name. */
export const BUBBLE_HEADER_PADDING_TOP = 20;
export const BUBBLE_NAME_PADDING_TOP = 5;
export const BUBBLE_NAME_PADDING_BOTTOM = 5;
export const BUBBLE_NO_HEADER_MARGIN_TOP = 2;
/** The strip of colour over every body. */
export const BUBBLE_NO_HEADER_HEIGHT = 3;
export const IMAGE_SIZE = 220;
