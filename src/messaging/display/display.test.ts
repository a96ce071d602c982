/*
 * Checks how a stored message is split into marked parts, and how the markup of a roll is split in
 * turn. `show` flattens the tree of parts into one line of brackets, so that the tables can state
 * typed text and expected structure side by side. Typed text goes through `prepareText` first,
 * whereas markup from `roll` is passed on as it is.
 */
import { describe, expect, it } from 'vitest';
import { processRoll, roll } from '../dice/rollMarkup';
import { prepareText } from '../text/escaping';
import type { Part } from '../text/parseText';
import { checkHasRoll, getRollOutcome, parseMessage } from './messageText';
import { parseRoll } from './rollText';

/** Each marked part in brackets, behind what marks it. */
const show = (parts: Part<{ type: string }>[]): string =>
  parts
    .map(part => {
      if (typeof part === 'string') return part;
      // The details follow the type in the order of their properties; an empty one leaves just a
      // blank, as in `[mention GM :]`.
      const { type, ...details } = part.mark;
      return `[${[type, ...Object.values(details)].join(' ')}:${show(part.parts)}]`;
    })
    .join('');

describe('messages', () => {
  // Marks format only when they touch the text that they enclose, on a single line: `2*3*4` has
  // bold text, but `2 * 3 * 4` has none. Underscores inside a word stay, even within italics. Tags
  // and entities that a user typed come back as plain text.
  it.each([
    ['2*3*4', '2[bold:3]4'],
    ['**word** and ~gone~', '[bold:word]* and [strike:gone]'],
    ['*so _very_ bold* _and\nnot_', '[bold:so [italic:very] bold] _and\nnot_'],
    ["*Tom & Ann don't*", "[bold:Tom & Ann don't]"],
    ['*** ___ ~ ~', '*** ___ ~ ~'],
    ...['2 * 3 * 4 gold, old_sea_map and ~50 to ~60', 'Wow* and *so', 'a_b __c_d', '~ a~ * b*'].map(text => [
      text,
      text,
    ]),
    ['_the old_sea_map_, *2 * 3*! ~a~b', '[italic:the old_sea_map], [bold:2 * 3]! [strike:a]b'],
    ['(_ß_) ***a*** "~x y~"', '([italic:ß]) [bold:a]** "[strike:x y]"'],
    ['<b>1</b> < 2 && "3" &lt;', '<b>1</b> < 2 && "3" &lt;'],
    [
      '[@P|u_1], [@C|c1], [@GM] and [@O|x] [@',
      '[mention P u_1:], [mention C c1:], [mention GM :] and [mention O x:] [@',
    ],
  ])('%s', (typed, shown) => expect(show(parseMessage(prepareText(typed)))).toBe(shown));

  it('leaves formatting marks alone when asked, and nothing else', () => {
    const text = prepareText("*it's* [@GM] //0d6//");
    // Only the beginning is compared, since the details of a roll part contain its whole markup.
    expect(show(parseMessage(processRoll(text), true))).toMatch(/^\*it's\* \[mention GM :\] \[roll <dice/);
  });

  it.each([
    ['see https://example.org/a_b_c?x=1&y=2.', 'web https://example.org/a_b_c?x=1&y=2'],
    ['(www.example.org/wiki/Rogue_(class))', 'web www.example.org/wiki/Rogue_(class)'],
    ['"http://example.org"!', 'web http://example.org'],
    ['ann.lee+dice@www.example.org.', 'mail ann.lee+dice@www.example.org'],
    ['call +49 30 1234567, now', 'phone +49 30 1234567'],
    ['(11) 91234-5678', 'phone (11) 91234-5678'],
    ['555-123-4567', 'phone 555-123-4567'],
  ])('finds the link in %s', (typed, link) => {
    // The lazy match ends at the first colon without two slashes behind it, so the colon of a web
    // address does not cut the link short.
    const links = [...show(parseMessage(prepareText(typed))).matchAll(/\[link (.*?):(?!\/\/)/g)];
    expect(links.map(([, found]) => found)).toEqual([link]);
  });

  // Near misses such as dates, amounts and sums of dice; the text must come back unchanged, so
  // other marks are ruled out as well.
  it.each([
    '2024-01-02 20:15',
    '1200 gp, 45000 xp',
    '3d6+12 = 17',
    'javascript:alert(1)',
    'a@b',
    'Awww.',
    'http://',
  ])('finds no link in %s', typed => expect(show(parseMessage(prepareText(typed)))).toBe(typed));

  it('cuts out rolls, and shows nothing for a lost tag', () => {
    const first = roll('0d6 + 2');
    const second = roll('bonus');
    // The roll separates the two asterisks, so they do not pair up and stay as text. A roll tag
    // without its roll disappears, while the words inside stray tags remain.
    const parts = parseMessage(`Hit *${first}*\n${second}<diceIcon /> <i>or</i> miss`);
    expect(parts).toEqual([
      'Hit *',
      { mark: { type: 'roll', markup: first }, parts: [] },
      '*\n',
      { mark: { type: 'roll', markup: second }, parts: [] },
      ' or miss',
    ]);
    expect([checkHasRoll(parts), checkHasRoll(parseMessage('*a*'))]).toEqual([true, false]);
    expect([first, second].map(getRollOutcome)).toEqual([
      { isError: false, text: '2' },
      { isError: true, text: 'Invalid dice roll' },
    ]);
  });
});

describe('rolls', () => {
  // Nested marks become nested parts, in the order in which `render` wraps them: explode inside
  // reroll. In the last case a "<" before a digit is text, but an unknown tag is removed.
  it.each([
    [
      '<diceIcon /><s /><dice>2d6</dice> <b>→</b> <i><dice>[<r><e>6</e></r>, <c>6</c>, 2]</dice></i> <b>→</b> <diceRes>8</diceRes>',
      '[icon:🎲][gap:\u00a0]2d6 [bold:→] [italic:[[face r:[face e:6]], [face c:6], 2]] [bold:→] [result:8]',
    ],
    ['<diceRes>-1 Success</diceRes>', '[result:[successes -1:]]'],
    ['<diceError>Invalid dice roll</diceError>', '[error:(Invalid dice roll)]'],
    ['[<s>5</s>, <f>1</f>] → 1 Success', '[[face s:5], [face f:1]] → 1 Success'],
    ['<dice>if(d20<5, 1, d20>2)</dice> <u>x</u>', 'if(d20<5, 1, d20>2) x'],
  ])('%s', (markup, shown) => expect(show(parseRoll(markup))).toBe(shown));

  // The limit counts entries, not characters: 51 short faces are cut to the first 50 and the last
  // one, while 50 faces of three digits stay whole although their text is longer.
  it('shortens very long lists of dice', () => {
    const list = (count: number, face: string) => Array.from({ length: count }, () => face).join(',');
    expect(show(parseRoll(`<dice>${list(50, '1')},2</dice>`))).toBe(`${list(50, '1')} ...2`);
    expect(show(parseRoll(`<dice>${list(50, '100')}</dice>`))).toBe(list(50, '100'));
  });
});
