import { useEffect, useState } from 'react';
import { PRIVACY_PRIVATE_MESSAGES } from '../../core/constants';
import { catchInternalError } from '../../core/errors';
import { CAMPAIGN_LOCAL_STATUS } from '../../core/fields';
import { dbUsers, fsCampaigns } from '../../data/app';
import { OP, REMOTE_OPTIONS } from '../../data/db/vocabulary';

/** The active campaigns of this device that another user is a member of; no private chats. */
export const getCampaignsInCommon = async (userId: string | null | undefined) => {
  if (!userId) return [];
  const active = await fsCampaigns.where('localStatus', OP.EQUAL, CAMPAIGN_LOCAL_STATUS.ACTIVE).get();
  return active.filter(({ contact, membersArray }) => !contact && membersArray?.includes(userId));
};

const mustHaveCampaignsInCommon = async (contactId: string) => {
  const contact = await dbUsers.child(contactId).get(REMOTE_OPTIONS);
  return contact?.privacy?.privateMessages === PRIVACY_PRIVATE_MESSAGES.SAME_CAMPAIGNS;
};

/** Whether the first message to a user would be refused, as they hear only from those whom they play with. */
export const useNoCampaignsInCommon = (contactId: string | null | undefined, isNewContact: boolean) => {
  const asked = isNewContact && contactId ? contactId : undefined;
  const [refusing, setRefusing] = useState<string>();
  useEffect(() => {
    if (!asked) return undefined;
    let isCurrent = true;
    const check = async () => {
      const isRefused =
        (await mustHaveCampaignsInCommon(asked)) && !(await getCampaignsInCommon(asked)).length;
      if (isCurrent) setRefusing(isRefused ? asked : undefined);
    };
    // The server decides; until it does, the user may write.
    check().catch(catchInternalError('useNoCampaignsInCommon'));
    return () => {
      isCurrent = false;
    };
  }, [asked]);
  return !!asked && refusing === asked;
};
