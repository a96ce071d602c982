import kebabCase from 'lodash/kebabCase';
import lowerCase from 'lodash/lowerCase';

/** "Fire Ball", "fireBall" and "fire_ball" are all `fire-ball`: how macros, sheet fields and items are called. */
export { kebabCase };

/** The words of a text in lower case with single blanks between them: how texts are searched. */
export const lowerCaseWords: (text: string) => string = lowerCase;
