import { PRIVATE_SEPARATOR } from '../../src/core/constants';
import { checkPrivateChat, contactIdFromPrivateChatId } from '../../src/core/privateChat';
import { ACTIONS } from '../../src/messaging/permissions/actions';
import { getCampaignPermissions } from '../../src/messaging/permissions/campaigns';
import { type CampaignRecord, isInCampaign } from '../../src/messaging/permissions/roles';
import type { Data } from '../operations/cloud';
import { banPath, blockNode, campaignPath, userCampaignPath } from '../operations/paths';
import type { Who } from './table';

/** Both read what is stored before the write that is being decided. */
export interface Stored {
  document: (path: string) => Data | undefined;
  node: (path: string) => unknown;
}

/** What is known when a request is decided. */
export interface Facts {
  uid: string;
  /** The ids that the rule's path names; in a query some are unknown. */
  ids: Partial<Record<string, string>>;
  /** Whether the field of the document, or of each possible result, is or lists the caller. */
  isCaller?: (field: string) => boolean;
  listsCaller?: (field: string) => boolean;
  /** Whether the document has the field. One that does not exist has no secrets. */
  has?: (field: string) => boolean;
}

export const createConditions = ({ document: read, node }: Stored) => {
  const getCampaign = (id: string | undefined) =>
    id ? (read(campaignPath(id)) as CampaignRecord | undefined) : undefined;

  const mayInCharacter = (action: 'EDIT' | 'EDIT_LOCKED', { uid, ids }: Facts) =>
    getCampaignPermissions(getCampaign(ids.campaignId), uid, ids.characterId)[
      ACTIONS.CHARACTER_FIELDS[action]
    ];

  /** The two people of a private chat may type in it before the first message has made its campaign. */
  const isMember = ({ uid, ids: { campaignId } }: Facts) =>
    campaignId && checkPrivateChat(campaignId)
      ? campaignId.split(PRIVATE_SEPARATOR).includes(uid)
      : isInCampaign(getCampaign(campaignId), uid);

  const hasBlocked = (uid: string, otherUid: string) => !!node(blockNode(uid, otherUid));

  /** Whoever blocked whom: neither sees the other. */
  const isInTouch = (uid: string, otherUid: string) =>
    !hasBlocked(uid, otherUid) && !hasBlocked(otherUid, uid);

  const isSelf = ({ uid, ids }: Facts) => ids.userId === uid;

  const named: Record<Extract<Who, string>, (facts: Facts) => boolean> = {
    signedIn: () => true,
    self: isSelf,
    unblocked: ({ uid, ids }) => isInTouch(uid, ids.userId ?? ''),
    member: isMember,
    unblockedMember: facts => {
      const partner = contactIdFromPrivateChatId(facts.uid, facts.ids.campaignId);
      return isMember(facts) && (!partner || isInTouch(facts.uid, partner));
    },
    ownMembership: facts =>
      isSelf(facts) && (isMember(facts) || !!read(userCampaignPath(facts.uid, facts.ids.campaignId ?? ''))),
    characterEditor: facts => mayInCharacter('EDIT', facts),
  };

  return {
    holds: (who: Who, facts: Facts) => {
      if (typeof who === 'string') return named[who](facts);
      if ('listedIn' in who) return !!facts.listsCaller?.(who.listedIn);
      return who.namedIn.some(field => facts.isCaller?.(field)) || (!!who.orHas && !!facts.has?.(who.orHas));
    },
    isBanned: (uid: string) => !!read(banPath(uid)),
    mayEditLockedEntries: (facts: Facts) => mayInCharacter('EDIT_LOCKED', facts),
  };
};
