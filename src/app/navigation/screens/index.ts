/*
 * Merges the screen tables into the one lookup that stackEntries draws from; on a duplicate key
 * the later spread wins.
 */
import { accountScreens, signInScreens } from './account';
import { campaignScreens } from './campaigns';
import { characterScreens } from './characters';
import { chatScreens } from './chat';
import { homeScreens } from './home';
import { listingScreens } from './listings';

export const SCREENS = {
  ...signInScreens,
  ...accountScreens,
  ...homeScreens,
  ...chatScreens,
  ...campaignScreens,
  ...characterScreens,
  ...listingScreens,
};
