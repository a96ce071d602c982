import { type Part, parseText, type Rule } from '../text/parseText';
import { DICE_ICON, stripTags } from './messageText';

/** What became of a face: rerolled, exploded, a success, a failure, critical, dropped. */
const FACE_TAGS = ['r', 'e', 's', 'f', 'c', 'd'] as const;
export type FaceTag = (typeof FACE_TAGS)[number];

export type RollMark =
  | { type: 'icon' | 'gap' | 'italic' | 'bold' | 'result' | 'error' }
  | { type: 'successes'; count: number }
  | { type: 'face'; tag: FaceTag };
type RollPart = Part<RollMark>;

const LONG_TEXT = 100;
const SHOWN_FACES = 50;

/** Of very many dice the first fifty and the last. */
const shortenDice = (dice: string) => {
  const faces = dice.split(',');
  if (dice.length <= LONG_TEXT || faces.length <= SHOWN_FACES) return dice;
  return `${faces.slice(0, SHOWN_FACES).join(',')} ...${faces.at(-1)}`;
};

const SUCCESSES = /(-?\d+) Success/;

const wrap = (mark: RollMark, parts: RollPart[]): RollPart[] => [{ mark, parts }];

const createTag = (
  tag: string,
  read: (inner: string, parse: (text: string) => RollPart[]) => RollPart[],
) => ({
  pattern: new RegExp(`<${tag}>(.*?)</${tag}>`, 'g'),
  read: ([, inner = '']: RegExpExecArray, parse: (text: string) => RollPart[]) => read(inner, parse),
});

const RULES: Rule<RollMark>[] = [
  { pattern: new RegExp(DICE_ICON, 'g'), read: () => wrap({ type: 'icon' }, ['🎲']) },
  // Not breaking: the icon would stay alone at the end of a line.
  { pattern: /<s \/>/g, read: () => wrap({ type: 'gap' }, ['\u00a0']) },
  createTag('i', (inner, parse) => wrap({ type: 'italic' }, parse(inner))),
  createTag('dice', (inner, parse) => parse(shortenDice(inner))),
  createTag('b', (inner, parse) => wrap({ type: 'bold' }, parse(inner))),
  createTag('diceRes', (inner, parse) => {
    const [, count] = SUCCESSES.exec(inner) ?? [];
    return wrap(
      { type: 'result' },
      count ? wrap({ type: 'successes', count: Number(count) }, []) : parse(inner),
    );
  }),
  createTag('diceError', inner => wrap({ type: 'error' }, [`(${inner.replace(/<[^>]*>/g, '')})`])),
  ...FACE_TAGS.map(tag => createTag(tag, (inner, parse) => wrap({ type: 'face', tag }, parse(inner)))),
  { pattern: /[^]+/g, read: ([text]) => [stripTags(text)] },
];

/** The whole of a roll: its expression, its dice and what became of them, its result. */
export const parseRoll = (markup: string) => parseText(markup, RULES);
