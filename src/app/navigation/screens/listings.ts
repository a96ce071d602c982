import { comingSoon } from '../ComingSoonScreen';
import { defineScreens } from './defineScreens';

export const listingScreens = defineScreens({
  ASKING_TO_JOIN_DETAILS: { component: comingSoon('compass-outline', 'shared:terms.askingToJoin') },
  ASKING_TO_JOIN_LIST: { component: comingSoon('compass-outline', 'shared:terms.askingToJoin') },
  CAMPAIGN_LFP_SETTINGS: {
    title: 'shared:terms.lookingForPlayers',
    component: comingSoon('compass-outline'),
  },
  LOOKING_FOR_PLAYERS: { title: 'client:lookingForPlayers.title', component: comingSoon('compass-outline') },
  LOOKING_FOR_PLAYERS_DETAILS: { component: comingSoon('compass-outline', 'shared:terms.lookingForPlayers') },
  LOOKING_FOR_PLAYERS_FILTERS: {
    title: 'client:lookingForPlayers.filters.title',
    component: comingSoon('funnel-outline'),
  },
});
