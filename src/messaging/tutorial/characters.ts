export interface TutorialCharacter {
  /** The character's id in the campaign, and so its sender code. */
  key: string;
  name: string;
  /** An index into `CHAR_COLORS`. */
  color: number;
  /** Path in the file storage; the drawing of the same name lies in the app's pictures. */
  picture: string;
  /** The user plays this one. */
  player?: boolean;
  /** Values by the template's references; "car" is for "cha". */
  sheet?: Readonly<Record<string, string>>;
}

export const CHARACTERS = {
  MAIN: {
    key: 'tutorial-main',
    name: 'Viruva',
    color: 6,
    picture: 'tutorial/viruva.png',
    player: true,
    sheet: { str: '12', dex: '15', con: '8', int: '13', wis: '10', car: '14' },
  },
  BARTENDER: { key: 'tutorial-bartender', name: 'Zacharias', color: 2, picture: 'tutorial/zacharias.png' },
  DRUNK: { key: 'tutorial-drunk', name: 'Rick', color: 4, picture: 'tutorial/rick.png' },
} as const satisfies Record<string, TutorialCharacter>;
