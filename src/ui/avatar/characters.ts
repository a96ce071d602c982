import { CHAR_COLORS } from '../../core/constants';

/** Stored as a colour or as a place in the list of colours. */
export const getCharacterColor = (color: unknown): string | undefined =>
  typeof color === 'number' ? CHAR_COLORS[color] : typeof color === 'string' ? color : undefined;
