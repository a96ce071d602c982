import type { DiceNode, Face, Mark } from './nodes';

/** Opening and closing tag of each mark. */
export type Decorators = Record<Mark, readonly [string, string]>;

/** From the inside out: the drawing of a roll takes the outermost tag first and expects this order. */
const MARKS: readonly Mark[] = ['drop', 'critical', 'failure', 'success', 'explode', 'reroll'];

const SYMBOLS = { Equal: '=', Greater: '>', GreaterOrEqual: '>=', Less: '<', LessOrEqual: '<=' };

const renderFace = (face: Face, decorators?: Decorators) => {
  let text = String(face.value);
  if (decorators) {
    for (const mark of MARKS) if (face[mark]) text = decorators[mark][0] + text + decorators[mark][1];
  }
  return text;
};

/** The expression as rolled: dice that fell show their faces, dice of a branch not taken stay as written. */
export const render = (node: DiceNode, decorators?: Decorators): string => {
  const { form } = node;
  const child = (index: number) => render(node.getChild(index), decorators);
  switch (form.type) {
    case 'Number':
      return String(form.value);
    case 'Text':
      return `"${form.value}"`;
    case 'Dice':
      return node.faces
        ? `[${node.faces.map(face => renderFace(face, decorators)).join(', ')}]`
        : form.term.written;
    case 'Group':
      return `(${child(0)})`;
    case 'Sign':
      return form.signs + child(0);
    case 'Arithmetic':
      return form.operators.reduce((text, operator, i) => `${text} ${operator} ${child(i + 1)}`, child(0));
    case 'Call':
      return `${form.name}(${form.written.map(argument => render(argument, decorators)).join(', ')})`;
    case 'SubtractFailure':
      return child(0) + form.written;
    default:
      return `${child(0)} ${SYMBOLS[form.type]} ${child(1)}`;
  }
};
