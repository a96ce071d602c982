import { type Callable, cloudCallable, cloudCallableWithRetry } from './cloud/callable';
import type { LfpFilter, MUTE_FOREVER, PrivacyPrivateMessages, ReportArea } from './constants';
import { GROUPED_TYPES, type GroupedType } from './groupedTypes';
import { getErrorCode } from './networkErrors';
import type {
  Campaign,
  CampaignCharacter,
  CampaignField,
  Character,
  Listing,
  Macro,
  Patreon,
  SheetTemplateItem,
  User,
} from './records';
import { wait } from './wait';

const GROUPED_TIMEOUT = 60_000;
const UPLOAD_TIMEOUT = 180_000;

const group =
  <Args extends object | void, Result>(
    type: GroupedType,
    send: Callable<object, Result>,
  ): Callable<Args, Result> =>
  args =>
    send({ ...args, _groupedType: type });

export const callableGrouped = <Args extends object | void = void, Result = unknown>(type: GroupedType) =>
  group<Args, Result>(type, cloudCallable('callableGrouped', { timeout: GROUPED_TIMEOUT }));

export const callableGroupedwithRetry = <Args extends object | void = void, Result = unknown>(
  type: GroupedType,
) => group<Args, Result>(type, cloudCallableWithRetry('callableGrouped'));

const SECOND_TRY = 600;

/**
 * For what takes its own screen away: where the answer is lost, nobody could ask again and hear that it was done. Each is safe
 * to repeat.
 */
const ending =
  <Args>(call: Callable<Args, unknown>): Callable<Args, unknown> =>
  async args => {
    try {
      return await call(args);
    } catch (error) {
      // So the cloud's client calls a lost connection. One that was silent has made people wait long enough.
      if (getErrorCode(error) !== 'internal') throw error;
    }
    await wait(SECOND_TRY);
    return call(args);
  };

type InCampaign = { campaignId: string };
type InCharacter = InCampaign & { characterId: string };
type InMessage = InCampaign & { messageId: string };
type Report = { areas: ReportArea[]; reason?: string | null; subReason?: string | null };
/** Fields of a record as an editor sends them: those left out stay, null takes a value away. */
type Edited<T, Name extends keyof T> = { [Key in Name]?: T[Key] | null };
/** A picture is sent as a data URL; the stored link leaves it as it is. */
type CampaignInfo = Edited<Campaign, CampaignField>;
type CharacterInfo = Edited<CampaignCharacter, 'name' | 'color' | 'avatarUrl' | 'players'>;
type ListingInfo = Edited<
  Listing,
  | 'type'
  | 'description'
  | 'language'
  | 'rpg'
  | 'timezone'
  | 'timezoneOffset'
  | 'playerSlots'
  | 'newPlayers'
  | 'mature'
  | 'enabled'
>;
type SearchFilter = {
  [Name in keyof LfpFilter]?: LfpFilter[Name] | null;
} & { ownerCreatedAt?: number; ownerAlignmentGe?: number; ownerAlignmentLc?: number };
type Translation = { languageId: string; language: { name: string }; translationProgress: number };
type Feedback = {
  email: string;
  text: string;
  context: string;
  campaign?: string;
  systemInfo: Record<string, unknown>;
};
/** Times come as milliseconds. */
export type FoundListing = Omit<Listing, 'enabledAt' | 'disabledAt' | 'ownerCreatedAt'> & {
  enabledAt?: number;
  disabledAt?: number;
  ownerCreatedAt?: number;
};

const T = GROUPED_TYPES;

export const callableCampaignCoGM = callableGrouped<InCampaign & { memberId: string; coGM: boolean }>(
  T.CAMPAIGN_CO_GM,
);
/** The id is the caller's, for the new record: with the same one a further call changes what the first has made. */
export const callableCampaignCreate = callableGrouped<
  { campaignId?: string; campaign: CampaignInfo; copyFromCampaignId?: string | null },
  { campaignId: string }
>(T.CAMPAIGN_CREATE);
export const callableCampaignDelete = ending(callableGrouped<InCampaign>(T.CAMPAIGN_DELETE));
/** Without a macro the stored one is deleted. */
export const callableCampaignMacro = callableGrouped<InCampaign & { macroId: string; macro?: Macro | null }>(
  T.CAMPAIGN_MACRO,
);
export const callableCampaignUpdate = callableGrouped<InCampaign & { campaign: CampaignInfo }>(
  T.CAMPAIGN_UPDATE,
);
export const callableCampaignTutorialCreate = callableGrouped(T.CAMPAIGN_TUTORIAL_CREATE);
export const callableCampaignTutorialDelete = ending(callableGrouped<InCampaign>(T.CAMPAIGN_TUTORIAL_DELETE));
export const callableCampaignTutorialStep = callableGrouped<InCampaign & { action: 'NEXT' | 'FINISH' }>(
  T.CAMPAIGN_TUTORIAL_STEP,
);

/** With an id as for a new campaign. */
export const callableCharacterCreate = callableGrouped<
  InCampaign & { characterId?: string; character: CharacterInfo }
>(T.CHARACTER_CREATE);
export const callableCharacterDelete = ending(callableGrouped<InCharacter>(T.CHARACTER_DELETE));
export const callableCharacterDuplicate = callableGrouped<
  InCharacter & { copyId?: string },
  Character & { name: string }
>(T.CHARACTER_DUPLICATE);
export const callableCharacterUpdate = callableGrouped<InCharacter & { character: CharacterInfo }>(
  T.CHARACTER_UPDATE,
);
export const callableSheetTemplateUpdate = callableGrouped<
  InCampaign & { sheetTemplate: readonly SheetTemplateItem[] }
>(T.SHEET_TEMPLATE_UPDATE);

/** Gives the link. */
export const callableInviteByLinkCreate = callableGrouped<InCampaign, string>(T.INVITE_BY_LINK_CREATE);
export const callableInviteByLinkGet = callableGroupedwithRetry<
  { inviteCode: string },
  {
    campaign: Partial<Pick<Campaign, 'key' | 'name' | 'description' | 'avatarUrl' | 'owner' | 'protected'>>;
    error?: string;
  }
>(T.INVITE_BY_LINK_GET);
export const callableInviteByLinkJoin = callableGrouped<{ inviteCode: string }>(T.INVITE_BY_LINK_JOIN);

export const callableLfpUpdate = callableGrouped<{ lfpId: string; lfp: ListingInfo }>(T.LFP_UPDATE);
export const callableLfpSearch = callableGroupedwithRetry<
  { search?: string; filters?: SearchFilter; skip?: number; limit?: number },
  FoundListing[]
>(T.LFP_SEARCH);
export const callableLfpAskToJoin = callableGrouped<{ lfpId: string; why?: string }>(T.LFP_ASK_TO_JOIN);
export const callableLfpCancelAskToJoin = callableGrouped<{ atjId: string }>(T.LFP_CANCEL_ASK_TO_JOIN);
export const callableLfpRespondAskToJoin = callableGrouped<{
  atjId: string;
  accept: boolean;
  reply?: string;
}>(T.LFP_RESPOND_ASK_TO_JOIN);
export const callableLfpAckAskToJoin = callableGrouped<{ atjId: string }>(T.LFP_ACK_ASK_TO_JOIN);

export const callableMessageDelete = callableGrouped<InMessage & { deleteType: number }>(T.MESSAGE_DELETE);
export const callableMessageUpdate = callableGrouped<InMessage & { message: object }>(T.MESSAGE_UPDATE);

export const callableMemberLeave = ending(callableGrouped<InCampaign>(T.MEMBER_LEAVE));
export const callableMemberRemove = callableGrouped<InCampaign & { memberId: string }>(T.MEMBER_REMOVE);
export const callableMembersAdd = callableGrouped<InCampaign & { membersIds: string[] }>(T.MEMBERS_ADD);

export const callablePhoneNumberCheck = callableGrouped<{ number: string }, boolean>(T.PHONE_NUMBER_CHECK);
export const callablePhoneNumberConfirm = callableGrouped(T.PHONE_NUMBER_CONFIRM);
export const callablePhoneNumberRemove = callableGrouped(T.PHONE_NUMBER_REMOVE);

export const callableReportCampaign = callableGrouped<Report & InCampaign>(T.REPORT_CAMPAIGN);
export const callableReportLfp = callableGrouped<Report & { lfpId: string }>(T.REPORT_LFP);
export const callableReportMessage = callableGrouped<Report & InMessage & { userId: string }>(
  T.REPORT_MESSAGE,
);
export const callableReportUser = callableGrouped<Report & { userId: string }>(T.REPORT_USER);

export const callableTranslationGetAll = callableGroupedwithRetry<void, Translation[]>(T.TRANSLATION_GET_ALL);
export const callableTranslationDownload = callableGroupedwithRetry<
  { languageId: string },
  Record<string, unknown>
>(T.TRANSLATION_DOWNLOAD);

export const callableUserCampaignDelete = ending(callableGrouped<InCampaign>(T.USER_CAMPAIGN_DELETE));
/** Without hours the notifications come again. */
export const callableUserCampaignMute = callableGrouped<
  InCampaign & { mutedHours?: number | typeof MUTE_FOREVER | null }
>(T.USER_CAMPAIGN_MUTE);
export const callableUserBlock = callableGrouped<{ userId: string; block: boolean }>(T.USER_BLOCK);
export const callableUserCheckEmailVerification = callableGroupedwithRetry<void, true>(
  T.USER_CHECK_EMAIL_VERIFICATION,
);
export const callableUserDeleteAccount = callableGroupedwithRetry(T.USER_DELETE_ACCOUNT);
/** Gives nothing when nobody has the name. */
export const callableUserFindByUsername = callableGroupedwithRetry<{ username: string }, User | null>(
  T.USER_FIND_BY_USERNAME,
);
export const callableUserInitialSetup = callableGrouped<
  Edited<User, 'name' | 'avatarUrl'> & {
    username?: string;
    email?: string;
    terms?: boolean;
    version: string;
    locale: string;
  }
>(T.USER_INITIAL_SETUP);
export const callableUserLegalAgeConfirm = callableGrouped(T.USER_LEGAL_AGE_CONFIRM);
export const callableUserMarkAllActivityRead = callableGrouped(T.USER_MARK_ALL_ACTIVITY_READ);
export const callableUserPatreonUpdate = callableGrouped<Omit<Patreon, 't'>>(T.USER_PATREON_UPDATE);
/** Frees the user name of who has not confirmed the address. */
export const callableUserQuitSignUp = callableGrouped(T.USER_QUIT_SIGN_UP);
export const callableUserSetBadgeCount = callableGrouped<{ badgeCount: number }>(T.USER_SET_BADGE_COUNT);
/** Either the profile or who may write private messages. */
export const callableUserUpdate = callableGrouped<
  Edited<User, 'name' | 'avatarUrl'> | { privateMessages: PrivacyPrivateMessages }
>(T.USER_UPDATE);
export const callableUserNotifUpdate = callableGrouped<{ p: boolean } | { c: boolean }>(T.USER_NOTIF_UPDATE);

/** A picture may be long under way; the message queue has a patience of its own. */
export const callableSendMessage = cloudCallable<InMessage & { message: object }, unknown>('sendMessage', {
  timeout: UPLOAD_TIMEOUT,
});
export const callableSendFeedback = cloudCallable<Feedback, unknown>('sendFeedback');
