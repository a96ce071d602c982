/**
 * Puts a name in the letter case asked for: uppercase wins over lowercase, and without either the
 * name stays unchanged.
 */
export interface LetterCase {
  uppercase?: boolean;
  lowercase?: boolean;
}

export const toLetterCase = (name: string, { uppercase, lowercase }: LetterCase) => {
  if (uppercase) return name.toUpperCase();
  return lowercase ? name.toLowerCase() : name;
};
