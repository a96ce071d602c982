/*
 * Maps the routes for finding players and for requests to join to screens that load on demand.
 */
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

/**
 * Serves CAMPAIGN_LFP_SETTINGS and LOOKING_FOR_PLAYERS_FILTERS, which therefore load together,
 * apart from the list and the details.
 */
const loadChoosing = () => import('../../../lfp/choosing');
const loadRequests = () => import('../../../lfp/requests');

/**
 * The details and both request screens carry no title, so their header text is empty unless a
 * stack's options or the screen itself sets it.
 */
export const listingScreens = defineScreens({
  ASKING_TO_JOIN_DETAILS: {
    component: lazyScreen(() => loadRequests().then(code => code.AskingToJoinDetails)),
  },
  ASKING_TO_JOIN_LIST: { component: lazyScreen(() => loadRequests().then(code => code.AskingToJoinList)) },
  CAMPAIGN_LFP_SETTINGS: {
    title: 'shared:terms.lookingForPlayers',
    component: lazyScreen(() => loadChoosing().then(code => code.CampaignLFPSettings)),
  },
  LOOKING_FOR_PLAYERS: {
    title: 'client:lookingForPlayers.title',
    component: lazyScreen(() =>
      import('../../../lfp/browser/LookingForPlayers').then(code => code.LookingForPlayers),
    ),
  },
  LOOKING_FOR_PLAYERS_DETAILS: {
    component: lazyScreen(() =>
      import('../../../lfp/details/LookingForPlayersDetails').then(code => code.LookingForPlayersDetails),
    ),
  },
  LOOKING_FOR_PLAYERS_FILTERS: {
    title: 'client:lookingForPlayers.filters.title',
    component: lazyScreen(() => loadChoosing().then(code => code.LookingForPlayersFilters)),
  },
});
