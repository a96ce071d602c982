/** The two screens that choose from all game systems, languages and time zones: one file, so that only they fetch these lists. */
export { LookingForPlayersFilters } from './filters/LookingForPlayersFilters';
export { CampaignLFPSettings } from './settings/CampaignLFPSettings';
