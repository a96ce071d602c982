import { CAMPAIGN_LOCAL_STATUS, type CampaignLocalStatus } from '../../core/fields';

/** Absent values of a record may arrive as null. */
export type Maybe<T> = T | null | undefined;

type UserMap = Readonly<Record<string, boolean | null | undefined>>;

export interface CampaignCharacter {
  name?: string | null;
  players?: UserMap | null;
  deleted?: boolean | null;
}

/** What decides rights in a campaign or private chat, as the cloud and the local database hold it. */
export interface CampaignRecord {
  membersArray?: readonly string[] | null;
  owner?: string | null;
  GM?: string | UserMap | null;
  coGMs?: UserMap | null;
  characters?: Readonly<Record<string, CampaignCharacter | null | undefined>> | null;
  contact?: boolean | null;
  dontAllowCopying?: boolean | null;
  protected?: { tutorial?: string | null } | null;
  localStatus?: CampaignLocalStatus | null;
  _deleted?: boolean | null;
}

export const ROLES = { OWNER: 'OWNER', GM: 'GM', PLAYER: 'PLAYER', CHARACTER: 'CHARACTER' } as const;
export type Role = keyof typeof ROLES;

/** Three pairs of opposites: a campaign has one status of each. */
export const STATUS = {
  NOT_DELETED: 'NOT_DELETED',
  DELETED: 'DELETED',
  CAMPAIGN: 'CAMPAIGN',
  PRIVATE_CHAT: 'PRIVATE_CHAT',
  TUTORIAL: 'TUTORIAL',
  NOT_TUTORIAL: 'NOT_TUTORIAL',
} as const;
export type CampaignStatus = keyof typeof STATUS;

export const isInCampaign = (campaign: Maybe<CampaignRecord>, userId: Maybe<string>) =>
  !!userId && !!campaign?.membersArray?.includes(userId);

/** Of a campaign or a listing. */
export const isOwner = (record: Maybe<Pick<CampaignRecord, 'owner' | 'GM'>>, userId: Maybe<string>) =>
  !!userId && (record?.owner === userId || record?.GM === userId);

export const isGM = (campaign: Maybe<CampaignRecord>, userId: Maybe<string>) => {
  if (!campaign || !userId) return false;
  const { coGMs, GM } = campaign;
  return coGMs?.[userId] === true || GM === userId || (typeof GM === 'object' && GM?.[userId] === true);
};

/** The id may come from outside: only the campaign's own entries count. */
export const findCharacter = (campaign: Maybe<CampaignRecord>, characterId: Maybe<string>) =>
  characterId && campaign?.characters && Object.hasOwn(campaign.characters, characterId)
    ? (campaign.characters[characterId] ?? undefined)
    : undefined;

export const isCharacterPlayer = (
  campaign: Maybe<CampaignRecord>,
  userId: Maybe<string>,
  characterId: Maybe<string>,
) => !!userId && findCharacter(campaign, characterId)?.players?.[userId] === true;

/** CHARACTER only where the caller names a character: ask rights in the whole campaign without one. */
export const getCampaignRole = (
  campaign: Maybe<CampaignRecord>,
  userId: Maybe<string>,
  characterId?: Maybe<string>,
): Role | undefined => {
  if (!isInCampaign(campaign, userId)) return undefined;
  if (isOwner(campaign, userId)) return ROLES.OWNER;
  if (isGM(campaign, userId)) return ROLES.GM;
  return isCharacterPlayer(campaign, userId, characterId) ? ROLES.CHARACTER : ROLES.PLAYER;
};

export const getCampaignStatus = (campaign: Maybe<CampaignRecord>): CampaignStatus[] => {
  if (!campaign) return [];
  const isDeleted = campaign._deleted || campaign.localStatus === CAMPAIGN_LOCAL_STATUS.DELETED;
  return [
    isDeleted ? STATUS.DELETED : STATUS.NOT_DELETED,
    campaign.protected?.tutorial ? STATUS.TUTORIAL : STATUS.NOT_TUTORIAL,
    campaign.contact ? STATUS.PRIVATE_CHAT : STATUS.CAMPAIGN,
  ];
};
