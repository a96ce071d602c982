import type { ComponentType } from 'react';
import { comingSoon } from '../ComingSoonScreen';
import { defineScreens } from './defineScreens';

export const campaignScreens = defineScreens({
  CAMPAIGN_ADD_MEMBERS: {
    title: 'client:campaign.addMembers.title',
    component: comingSoon('person-add-outline'),
  },
  CAMPAIGN_EDIT_INFO: { title: 'client:campaign.edit.editCampaign', component: comingSoon('edit-outline') },
  CAMPAIGN_INVITE_LINK: {
    title: 'client:campaign.inviteLink.title',
    component: comingSoon('link-2-outline'),
  },
  CAMPAIGN_MACRO_EDIT: { title: 'client:macro.title', component: comingSoon('code-outline') },
  CAMPAIGN_MACRO_VALUE_EDIT: { title: 'client:macro.formula.title', component: comingSoon('code-outline') },
  CAMPAIGN_MACROS: { title: 'client:macro.title', component: comingSoon('code-outline') },
  CAMPAIGN_PINNED_MESSAGE_EDIT: {
    title: 'client:campaign.pinnedMessage.title',
    component: comingSoon('pin-outline'),
  },
  CAMPAIGN_SETTINGS: { title: 'client:campaign.settings.title', component: comingSoon('settings-outline') },
  INVITE_BY_LINK_ACCEPT: {
    component: comingSoon('link-2-outline', 'client:campaign.inviteLink.acceptInviteTitle'),
  },
});

/** The panel at the right of a campaign's chat. */
export const CampaignDetails: ComponentType<{ campaignId?: string }> = comingSoon(
  'map-outline',
  'client:report.contexts.campaign',
);
