/** Two of them have no guides yet. */
export const TUTORIAL_CATEGORIES = {
  STARTER: 'STARTER',
  GM: 'GM',
  DEEP_DIVE: 'DEEP_DIVE',
  CAMPAIGN: 'CAMPAIGN',
} as const;
export type GuideCategory = keyof typeof TUTORIAL_CATEGORIES;

/** In the order of every list. The keys are stored with what a user has finished, so their spelling stays. */
export const TUTORIAL_KEYS = {
  STARTER: {
    STARTING_IN: 'stater-starting-in',
    CREATING_CAMPAIGN: 'stater-creating-campaign',
    NOT_ALONE: 'stater-not-alone',
  },
  CAMPAIGN: {
    SHEET_TEMPLATE: 'campaign-sheet-template',
    CHARACTERS_NPCS: 'campaign-characters-npcs',
    ROLLING_DICE: 'campaign-rolling-dice',
    MACROS: 'campaign-macros',
  },
} as const;

type Values<T> = T[keyof T];
export type GuideKey = Values<{
  [Group in keyof typeof TUTORIAL_KEYS]: Values<(typeof TUTORIAL_KEYS)[Group]>;
}>;

export const STARTER_KEYS: readonly GuideKey[] = Object.values(TUTORIAL_KEYS.STARTER);
