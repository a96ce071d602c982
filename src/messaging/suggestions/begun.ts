/** What stands before the cursor when a key means a suggestion there, and not what it does else. */
const BEGUN = {
  /**
   * Two letters, or one of a macro; "at 5:", "Q&A", ":D" and ":p" are sent as they are. So is a word with a sign in it, as
   * "Mitspieler:in", but "1d:die" is a roll.
   */
  Enter: /(?<!\p{L}{3}[:#&][\p{L}\d_-]*)(?<=[\p{L}\d][-_]*[\p{L}\d]|(?<![\p{L}\d])#\p{L})$/u,
  /** Any beginning of a name, but not "she says:" nor "Q&A". */
  Tab: /(?<![:#&/]|[\p{L}\d][:#&].)$/u,
};
const FINISHED = /[#:][^\s#:]+[#:]$/;

export const checkIsBegun = (key: keyof typeof BEGUN, text: string, cursor: number) =>
  BEGUN[key].test(text.slice(0, cursor));

/** What takes the first suggestion, or leads into the list. Of a finished one nothing is left to take. */
export const getFirstKey = (text: string, cursor: number) =>
  (['Enter', 'Tab'] as const).find(key => checkIsBegun(key, text, cursor)) ??
  (FINISHED.test(text.slice(0, cursor)) ? undefined : '↓');
