/*
 * Turns the text of a dice expression into a tree of nodes by recursive descent, one method for
 * each level of the grammar below. All reading goes through `take`, which tries a pattern at the
 * current position and moves past the match and the blanks behind it. Parentheses and function
 * arguments lead from `operand` back to `expression`, while a dice term collects its modifiers in
 * a loop. The first thing that cannot be read throws, so there is no recovery, and a parser serves
 * for one text.
 */
import { MAX_DEPTH, MAX_MODIFIERS } from './budget';
import { DiceNode, type DiceTerm, InterpreterError } from './nodes';
import type { Comparison, Match } from './values';

/*
 * expression  = sum [comparator sum [failures]]
 * sum         = product {("+" | "-") product}
 * product     = power {("*" | "/" | "%") power}
 * power       = signed {"**" signed}
 * signed      = {"+" | "-"} (dice | number | text | call | "(" expression ")")
 *
 * Between any two parts may stand white space. A pattern below must not be able to match the same characters
 * in two ways, else a long text makes it slow.
 */
const SPACE = /\s*/y;
/**
 * The longer signs come first, because the first alternative that fits wins: ">=5" would otherwise
 * be read as ">" with "=5" left over.
 */
const COMPARATOR = />=|<=|>|<|=/y;
/**
 * From the loosest binding to the tightest; the index is the rank that `arithmetic` works at. Thus
 * 2 * 3 ** 2 is 18.
 */
const RANKS = [/[+-]/y, /\*(?!\*)|[/%]/y, /\*\*/y] as const;
const SIGN = /[+-]/y;
/**
 * Must be tried before NUMBER, which would take the 2 of "2d6" and leave "d6" behind.
 */
const DICE = /(\d*)\s*d\s*(\d+|f)/iy;
const NUMBER = /(?:\d+(?:\.\d*)?|\.\d+)(?:e[+-]?\d+)?/y;
/** Phones turn straight quotes into those of the user's language while the user types. */
const TEXT = /"([^"]*)"|[“„]([^“”„]*)[“”]|«([^«»]*)»/y;
/**
 * The opening parenthesis is part of the match, so a bare word is no call and cannot be read as an
 * operand.
 */
const CALL = /(&?[a-z]\w*)\s*\(/iy;
const OPEN = /\(/y;
const CLOSE = /\)/y;
const COMMA = /,/y;

/**
 * The modifiers are read in lower case only, unlike dice and function names.
 */
const EXPLODE = /!(p?)/y;
const REROLL = /r(o?)/y;
const DROP = /([dk])([lh]?)\s*(\d*)/y;
const SORT = /s([ad]?)/y;
const FAILURE = /f/y;
/**
 * A sign is accepted only behind a comparator. `4dFr=-1` needs it, while in `4d6!+2` the "+2" must
 * stay an addition and not become the point at which dice explode.
 */
const POINT = /(>=|<=|>|<|=)\s*([+-]?\d+)|\d+/y;

const COMPARISONS = new Map<string, Comparison>([
  ['=', 'Equal'],
  ['>', 'Greater'],
  ['>=', 'GreaterOrEqual'],
  ['<', 'Less'],
  ['<=', 'LessOrEqual'],
]);

/** Exploding is taught as "!>4: 4 or more". */
const INCLUSIVE: Partial<Record<Comparison, Comparison>> = { Greater: 'GreaterOrEqual', Less: 'LessOrEqual' };

class Parser {
  /**
   * Index of the next unread character; blanks before it have already been skipped.
   */
  private at = 0;
  private depth = 0;

  constructor(
    private readonly text: string,
    private readonly isFunction: (name: string) => boolean,
  ) {
    this.take(SPACE);
  }

  parse(): DiceNode {
    const node = this.expression();
    // In "2 3" the expression ends after the 2, and without this check the rest would be dropped
    // silently.
    if (this.at < this.text.length) this.fail('an operator or the end');
    return node;
  }

  private take(pattern: RegExp): RegExpExecArray | null {
    // The patterns are shared by all parsers and keep their own position, so it has to be set
    // before each use. Being sticky, they match here or not at all.
    pattern.lastIndex = this.at;
    const found = pattern.exec(this.text);
    if (found) {
      SPACE.lastIndex = pattern.lastIndex;
      SPACE.test(this.text);
      this.at = SPACE.lastIndex;
    }
    return found;
  }

  /**
   * The message quotes up to ten characters of the user's text. `parseErrors` replaces it by a
   * fixed text because it begins with "Expected", so that word must stay in front.
   */
  private fail(what: string): never {
    const found = this.at < this.text.length ? `"${this.text.slice(this.at, this.at + 10)}"` : 'the end';
    throw new InterpreterError(`Expected ${what} at character ${this.at + 1}, found ${found}`);
  }

  /**
   * Reads one comparison at most: in "1<2<3" the second "<" is left for the caller, which fails on
   * it. The depth is not lowered after an error, since parsing ends there.
   */
  private expression(): DiceNode {
    if (++this.depth > MAX_DEPTH) throw new InterpreterError('Too many parentheses inside each other');
    let node = this.arithmetic(0);
    const comparison = COMPARISONS.get(this.take(COMPARATOR)?.[0] ?? '');
    if (comparison) {
      node = new DiceNode({ type: comparison }, [node, this.arithmetic(0)]);
      const start = this.at;
      if (this.take(FAILURE)) {
        // A bare `f` counts ones as failures, the same as `f1`.
        const match = this.point() ?? { test: 'Equal', number: 1 };
        node = new DiceNode({ type: 'SubtractFailure', match, written: this.written(start) }, [node]);
      }
    }
    this.depth -= 1;
    return node;
  }

  /**
   * Each rank first reads its operands from the next tighter one; past the last rank come the
   * signed operands. There is one operator fewer than operands.
   */
  private arithmetic(rank: number): DiceNode {
    const pattern = RANKS[rank];
    if (!pattern) return this.signed();
    const first = this.arithmetic(rank + 1);
    let operator = this.take(pattern);
    if (!operator) return first;
    const operands = [first];
    const operators: string[] = [];
    for (; operator; operator = this.take(pattern)) {
      operators.push(operator[0]);
      operands.push(this.arithmetic(rank + 1));
    }
    return new DiceNode({ type: 'Arithmetic', operators }, operands);
  }

  /**
   * A sign binds tighter than a power, so -2 ** 2 is 4.
   */
  private signed(): DiceNode {
    let signs = '';
    for (let sign = this.take(SIGN); sign; sign = this.take(SIGN)) signs += sign[0];
    const operand = this.operand();
    return signs ? new DiceNode({ type: 'Sign', signs }, [operand]) : operand;
  }

  private operand(): DiceNode {
    const start = this.at;
    const dice = this.take(DICE);
    if (dice) return new DiceNode({ type: 'Dice', term: this.dice(start, dice[1], dice[2]) });
    const number = this.take(NUMBER);
    if (number) return new DiceNode({ type: 'Number', value: Number(number[0]) });
    const text = this.take(TEXT);
    if (text) return new DiceNode({ type: 'Text', value: text[1] ?? text[2] ?? text[3] ?? '' });
    if (this.take(OPEN)) {
      const inner = this.expression();
      if (!this.take(CLOSE)) this.fail('an operator or ")"');
      return new DiceNode({ type: 'Group' }, [inner]);
    }
    const name = this.take(CALL)?.[1];
    if (name === undefined) return this.fail('a number, dice, a text or a function');
    if (!this.isFunction(name)) {
      // Goes back to the name, so that the error points at it and not behind its parenthesis.
      this.at = start;
      this.fail('a known function');
    }
    const written = this.parameters();
    // The arguments are stored twice: a function may replace the children of its node, while
    // `written` keeps what `render` shows.
    return new DiceNode({ type: 'Call', name, written }, written);
  }

  private parameters(): DiceNode[] {
    const parameters: DiceNode[] = [];
    if (this.take(CLOSE)) return parameters;
    // Behind a comma another expression is required, so a trailing comma is an error.
    do parameters.push(this.expression());
    while (this.take(COMMA));
    if (!this.take(CLOSE)) this.fail('an operator, "," or ")"');
    return parameters;
  }

  private dice(start: number, count = '', sides = ''): DiceTerm {
    const term: DiceTerm = {
      written: '',
      count: count === '' ? 1 : Number(count),
      sides: /f/i.test(sides) ? 'fate' : Number(sides),
      rerolls: [],
      drops: [],
    };
    // Reading stops at the first thing that is no modifier. Exactly MAX_MODIFIERS are accepted,
    // and one more throws.
    for (let modifiers = 1; !this.isNextDice() && this.modifier(term); modifiers++) {
      if (modifiers > MAX_MODIFIERS) throw new InterpreterError('Too many modifiers of one roll');
    }
    term.written = this.written(start);
    return term;
  }

  /** Behind a blank, "d6" is more likely another die that lacks its "+" than the order to drop six. */
  private isNextDice() {
    // In "4d6 d6" the second part is left unread and raises an error, but "4d6 dl1" still drops a
    // die, as "dl1" does not read as dice.
    DICE.lastIndex = this.at;
    return this.text.charAt(this.at - 1).trim() === '' && DICE.test(this.text);
  }

  private modifier(term: DiceTerm): boolean {
    const explode = this.take(EXPLODE);
    if (explode) {
      const match = this.point();
      // Only exploding is widened like this: `!>4` includes 4, whereas `r>4` rerolls from 5 up.
      if (match) match.test = INCLUSIVE[match.test] ?? match.test;
      term.explode = { match, penetrating: explode[1] === 'p' };
      return true;
    }
    const reroll = this.take(REROLL);
    if (reroll) {
      const match = this.point() ?? this.fail('the faces to reroll, as in r<=2');
      term.rerolls.push({ ...match, once: reroll[1] === 'o' });
      return true;
    }
    const drop = this.take(DROP);
    if (drop) {
      const keep = drop[1] === 'k';
      // Without a letter, `k` keeps the highest and `d` drops the lowest. `4d6k3` therefore
      // becomes "keep 3, the rest falls away from the lowest".
      const end = drop[2] || (keep ? 'h' : 'l');
      term.drops.push({
        keep,
        from: (end === 'l') === keep ? 'highest' : 'lowest',
        count: drop[3] ? Number(drop[3]) : 1,
      });
      return true;
    }
    const sort = this.take(SORT);
    // A later sort or explode modifier replaces an earlier one, while rerolls and drops add up.
    if (sort) term.sort = sort[1] === 'd' ? 'descending' : 'ascending';
    return sort !== null;
  }

  /** A number alone means that number: `!3`, `r1`, `f2`. */
  private point(): Match | undefined {
    const point = this.take(POINT);
    if (!point) return undefined;
    return { test: COMPARISONS.get(point[1] ?? '') ?? 'Equal', number: Number(point[2] ?? point[0]) };
  }

  private written(start: number) {
    return this.text.slice(start, this.at).trim();
  }
}

/** Reads an expression; what it cannot read raises an error that begins with "Expected". */
export const parse = (text: string, isFunction: (name: string) => boolean) =>
  new Parser(text, isFunction).parse();
