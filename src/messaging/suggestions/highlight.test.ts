import { expect, it } from 'vitest';
import { FUNCTION_CHAR, MACRO_CHAR } from '../text/markers';
import type { Part } from '../text/parseText';
import { createHighlighter, type HighlightMark } from './highlight';
import type { SuggestionEntry, SuggestionsMap, SuggestionsOptions } from './types';

const map: SuggestionsMap = new Map(
  [':str:', ':str-mod:', '#atk#'].map(key => [key, { key } as SuggestionEntry]),
);

/** "*a*" becomes "bold(sign(*)a sign(*))". */
const write = (parts: readonly Part<HighlightMark>[]): string =>
  parts.map(part => (typeof part === 'string' ? part : `${part.mark}(${write(part.parts)})`)).join('');
const read = (parts: readonly Part<HighlightMark>[]): string =>
  parts.map(part => (typeof part === 'string' ? part : read(part.parts))).join('');

const FORMULA: SuggestionsOptions = { editingDiceExpressions: true, [MACRO_CHAR]: { hidden: true } };

it.each<[string, string, SuggestionsOptions?, boolean?]>([
  ['I roll //2d20kh1 + IF(1,2,3)// d6', 'I roll expression(//dice(2d20kh1) + function(IF)(1,2,3)//) d6'],
  [
    '//d20+:str-mod: and\nthen',
    'expression(//dice(d20)+sign(:)reference(str-mod)sign(:) function(and))\nthen',
  ],
  [
    '//4dF>1 df counter 3d6!p>4 2D10ro<2r1//',
    'expression(//dice(4dF>1) df counter dice(3d6!p>4) dice(2D10ro<2r1)//)',
  ],
  ['//2*3*4// *so*', 'expression(//2*3*4//) bold(sign(*)sosign(*))'],
  [':str: :Str: #atk# #no#', 'sign(:)reference(str)sign(:) :Str: sign(#)macro(atk)sign(#) #no#'],
  ['*a _b_ c* ***', 'bold(sign(*)a italic(sign(_)bsign(_)) csign(*)) ***'],
  ['2 * 3 * 4 _my_map_ **b**', '2 * 3 * 4 italic(sign(_)my_mapsign(_)) bold(sign(**)bsign(*))*'],
  ['~no~ <!cmd>x</!cmd>', 'strike(sign(~)nosign(~)) <!cmd>x</!cmd>'],
  ['see http://a.b/_c_d or a@b.org //', 'see link(http://a.b/_c_d) or link(a@b.org) expression(//)'],
  ['*a* :str:', '*a* sign(:)reference(str)sign(:)', undefined, true],
  [
    'd6*2*3 #atk#\nround(:str:)',
    'dice(d6)*2*3 #atk#\nfunction(round)(sign(:)reference(str)sign(:))',
    FORMULA,
  ],
  ['//max if//', 'expression(//max if//)', { [FUNCTION_CHAR]: { hidden: true } }],
])('highlights %j', (text, marked, options, disableTextFormatting) => {
  const parts = createHighlighter(map, options, disableTextFormatting)(text);
  expect(write(parts)).toBe(marked);
  expect(read(parts)).toBe(text);
});
