import type { Feature } from '../feature';
import { createCampaign } from './createCampaign';
import { deleteCampaign } from './deleteCampaign';
import { endCampaigns } from './endCampaigns';
import { createInvitation, getInvitation, joinByInvitation } from './invitations';
import { saveMacro } from './macros';
import { addMembers, leaveCampaign, removeMember, setCoGM } from './members';
import { deleteOwnRecord, muteChat } from './ownRecord';
import { removeCampaign } from './removeCampaign';
import { updateCampaign } from './updateCampaign';

export const campaigns = {
  endAccount: endCampaigns,
  forUsers: {
    CAMPAIGN_CO_GM: setCoGM,
    CAMPAIGN_CREATE: createCampaign,
    CAMPAIGN_DELETE: deleteCampaign,
    CAMPAIGN_MACRO: saveMacro,
    CAMPAIGN_UPDATE: updateCampaign,
    INVITE_BY_LINK_CREATE: createInvitation,
    INVITE_BY_LINK_GET: getInvitation,
    INVITE_BY_LINK_JOIN: joinByInvitation,
    MEMBERS_ADD: addMembers,
    MEMBER_LEAVE: leaveCampaign,
    MEMBER_REMOVE: removeMember,
    USER_CAMPAIGN_DELETE: deleteOwnRecord,
    USER_CAMPAIGN_MUTE: muteChat,
  },
  jobs: { removeCampaign },
} satisfies Feature;
