/*
 * Registers the campaign screens by route name and exports two campaign components beside them.
 * Each component is wrapped by lazyScreen around a dynamic import that picks one named export, so
 * this module holds no static import of the campaign screens. The table is spread into SCREENS,
 * where stackEntries looks up a route's component and title by name. MainMenu and CampaignDetails
 * stay outside the table, so no stack can draw them by route name.
 */
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

/**
 * Titles are translation keys, which draw in stackEntries translates as it renders. A stack may
 * put its own title in place of one given here: CAMPAIGN_CREATE_STACK shows CAMPAIGN_EDIT_INFO
 * under 'client:campaign.edit.createCampaign'. A key must be a known ScreenName, and its component
 * must take that route's props, or the call does not compile.
 */
export const campaignScreens = defineScreens({
  CAMPAIGN_ADD_MEMBERS: {
    title: 'client:campaign.addMembers.title',
    component: lazyScreen(() =>
      import('../../../campaigns/members/CampaignAddMembers').then(code => code.CampaignAddMembers),
    ),
  },
  CAMPAIGN_EDIT_INFO: {
    title: 'client:campaign.edit.editCampaign',
    component: lazyScreen(() =>
      import('../../../campaigns/edit/CampaignEditInfo').then(code => code.CampaignEditInfo),
    ),
  },
  CAMPAIGN_INVITE_LINK: {
    title: 'client:campaign.inviteLink.title',
    component: lazyScreen(() =>
      import('../../../campaigns/invitations/CampaignInviteLink').then(code => code.CampaignInviteLink),
    ),
  },
  CAMPAIGN_MACRO_EDIT: {
    title: 'client:macro.title',
    component: lazyScreen(() =>
      import('../../../campaigns/macros/CampaignMacroEdit').then(code => code.CampaignMacroEdit),
    ),
  },
  CAMPAIGN_MACRO_VALUE_EDIT: {
    title: 'client:macro.formula.title',
    component: lazyScreen(() =>
      import('../../../campaigns/macros/CampaignMacroValueEdit').then(code => code.CampaignMacroValueEdit),
    ),
  },
  CAMPAIGN_MACROS: {
    title: 'client:macro.title',
    component: lazyScreen(() =>
      import('../../../campaigns/macros/CampaignMacros').then(code => code.CampaignMacros),
    ),
  },
  CAMPAIGN_PINNED_MESSAGE_EDIT: {
    title: 'client:campaign.pinnedMessage.title',
    component: lazyScreen(() =>
      import('../../../campaigns/edit/CampaignPinnedMessageEdit').then(
        code => code.CampaignPinnedMessageEdit,
      ),
    ),
  },
  CAMPAIGN_SETTINGS: {
    title: 'client:campaign.settings.title',
    component: lazyScreen(() =>
      import('../../../campaigns/settings/CampaignSettings').then(code => code.CampaignSettings),
    ),
  },
  INVITE_BY_LINK_ACCEPT: {
    title: 'client:campaign.inviteLink.acceptInviteTitle',
    component: lazyScreen(() =>
      import('../../../campaigns/invitations/InviteByLinkAccept').then(code => code.InviteByLinkAccept),
    ),
  },
});

/** The main drawer's content, with the chat list. */
export const MainMenu = lazyScreen(() => import('../../../campaigns/menu').then(code => code.MainMenu));

/** The panel at the right of a campaign's chat. */
export const CampaignDetails = lazyScreen(() =>
  import('../../../campaigns/panel').then(code => code.CampaignDetails),
);
