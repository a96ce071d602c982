import ColorHash from 'color-hash';
import { GM_COLOR } from '../../core/layout/text';
import type { Maybe } from '../permissions/roles';
import { isNarrator, isNPC } from './codes';

const colorHash = new ColorHash({ lightness: 0.5, saturation: 0.5 });

export const getNPCColor = (code: string) => colorHash.hex(code.toLowerCase());

/** Nothing for a character, who has a colour of its own. */
export const getNamedCharColor = (code: Maybe<string>) => {
  if (isNarrator(code)) return GM_COLOR;
  return code && isNPC(code) ? getNPCColor(code) : undefined;
};
