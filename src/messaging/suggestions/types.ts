import type { SuggestionType } from '../../core/clientConstants';
import type { ATTRIBUTE_CHAR, FUNCTION_CHAR, MACRO_CHAR, MENTION_CHAR, SLASHES_CHAR } from '../text/markers';

/** What begins a command in a text. */
export type Marker =
  | typeof MACRO_CHAR
  | typeof ATTRIBUTE_CHAR
  | typeof FUNCTION_CHAR
  | typeof MENTION_CHAR
  | typeof SLASHES_CHAR;

/** A constant of the screen that uses it: a new object has everything built again. */
export type SuggestionsOptions = {
  /** `hidden`: neither offered nor highlighted. `disabled`: its button can't be pressed. */
  readonly [M in Marker]?: { readonly hidden?: boolean; readonly disabled?: boolean };
} & {
  /** The whole text is one dice expression, without slashes. */
  readonly editingDiceExpressions?: boolean;
};

export interface SuggestionEntry {
  /** What is looked up by its beginning. */
  key: string;
  /** What is inserted: the key, but for a function without its marker. */
  command: string;
  label: string;
  /** The current value, a macro's text or a function's signature. */
  value?: string | number | null;
  description?: string;
  /** Of a sheet property that players don't see. */
  hidden?: boolean;
  type: SuggestionType;
  typeLabel: string;
  /** Which of its values a property or item means, or whose a macro is. */
  field?: string;
  order?: number;
}

export type SuggestionsMap = ReadonlyMap<string, SuggestionEntry>;
