/*
 * Rolls the dice of one term and returns them as marked faces. The limits are checked before
 * anything is drawn; then each die adds its faces to one shared list, and drops and sorting
 * follow. Rerolled and dropped faces stay in the list for display, so sums must go through
 * `isCounted`.
 */
import { MAX_REROLLS } from './budget';
import { type DiceTerm, type Face, InterpreterError } from './nodes';
import { matches } from './values';

export interface DiceLimits {
  /** Most dice in one term. */
  maxRollTimes: number;
  maxDiceSides: number;
  /** Most extra rolls that one die may add by exploding. */
  maxExplode: number;
}

export const isCounted = (face: Face) => !face.reroll && !face.drop;

/** Rolls one term. `draw` gives a face from 1 to the number of sides. */
export const rollDice = (term: DiceTerm, limits: DiceLimits, draw: (sides: number) => number): Face[] => {
  if (term.count > limits.maxRollTimes) {
    throw new InterpreterError(`At most ${limits.maxRollTimes} dice can be rolled at once`);
  }
  if (term.sides !== 'fate' && (term.sides < 1 || term.sides > limits.maxDiceSides)) {
    throw new InterpreterError(`A die has 1 to ${limits.maxDiceSides} sides`);
  }
  const faces: Face[] = [];
  for (let die = 0; die < term.count; die++) rollDie(term, limits.maxExplode, draw, faces);
  // Each drop sees only what the earlier ones left: `4d6dl1dh1` on 6, 5, 2, 1 leaves 5 and 2.
  for (const drop of term.drops) dropFaces(faces, drop);
  if (term.sort) {
    const direction = term.sort === 'ascending' ? 1 : -1;
    faces.sort((a, b) => direction * (a.value - b.value));
  }
  return faces;
};

const rollDie = (
  { sides, explode, rerolls }: DiceTerm,
  maxExplode: number,
  draw: (sides: number) => number,
  faces: Face[],
) => {
  const highest = sides === 'fate' ? 1 : sides;
  const add = (value: number, reroll: boolean, explode: boolean) => {
    const critical = sides !== 'fate' && sides > 1 && value === sides;
    faces.push({ value, reroll, explode, critical, success: false, failure: false, drop: false });
  };

  // Both counters last for the whole die, its exploded extras included. One use of a "once" rule
  // switches off every such rule for that die.
  let rerolled = 0;
  let rerolledOnce = false;
  const settle = (): number => {
    for (;;) {
      const value = sides === 'fate' ? draw(3) - 2 : draw(sides);
      const reroll = rerolls.find(rule => !(rule.once && rerolledOnce) && matches(rule, value));
      if (!reroll) return value;
      // Ends rolls that could never settle, such as `d6r<=6`.
      if (++rerolled > MAX_REROLLS) throw new InterpreterError('The dice are rerolled too often');
      if (reroll.once) rerolledOnce = true;
      add(value, true, false);
    }
  };

  for (let extra = 0; ; extra++) {
    const value = settle();
    const explodes = explode ? (explode.match ? matches(explode.match, value) : value === highest) : false;
    if (explodes && extra === maxExplode) {
      throw new InterpreterError(`A die can explode at most ${maxExplode} times`);
    }
    // Whether a die explodes is decided by the face drawn, before the deduction: `d6!p` drawing 6,
    // then 4, gives 6 + 3.
    add(extra > 0 && explode?.penetrating ? value - 1 : value, false, explodes);
    if (!explodes) return;
  }
};

const dropFaces = (faces: Face[], { keep, from, count }: DiceTerm['drops'][number]) => {
  const direction = from === 'lowest' ? 1 : -1;
  const left = faces.filter(isCounted).sort((a, b) => direction * (a.value - b.value));
  // Keeping 5 of 4 dice would give -1, and `slice(0, -1)` would drop three of them; hence the
  // floor of 0.
  const dropped = keep ? Math.max(0, left.length - count) : count;
  for (const face of left.slice(0, dropped)) face.drop = true;
};
