/** The words of which every collection and node path is made. */

export const CAMPAIGNS = 'campaigns';
export const MESSAGES = 'messages';
export const CHARACTERS = 'characters';
export const CHANGES = 'changes';
export const SHEET_TEMPLATES = 'sheetTemplates';
export const MEMBERS_DATA = 'membersData';
export const USERS = 'users';
export const CONTACTS = 'contacts';
export const ACTIVITY = 'activity';
export const LOOOKING_FOR_PLAYERS = 'lookingForPlayers';
export const ASKING_TO_JOIN = 'askingToJoin';
export const INVITES = 'invites';
export const USERS_PRIVATE = 'usersPrivate';
export const TOKENS = 'tokens';
export const USERS_STATUS = 'usersStatus';
export const USERS_NOTIF = 'usersNotif';
export const NOTIF = 'notif';
export const USERS_DEVICES = 'usersDevices';
/** Since when each of its users has had a device. It outlives logouts and accounts: who had it before must not come back. */
export const DEVICE_USERS = 'deviceUsers';
/** Whom a user has blocked: the access rules for nodes see no documents. */
export const USERS_BLOCKS = 'usersBlocks';
export const USERS_GUIDES = 'usersGuides';
export const PATRONS_OBJ = 'patronsObj';
export const ZUND = 'zund';
export const ALIGNMENT = 'alignment';

// Only the server reads and writes these.

/** A document for each banned user: the access rules for documents see no nodes. */
export const BANS = 'bans';
export const CAMPAIGN_SETTINGS = 'campaignSettings';
export const CAMPAIGNS_STATUS = 'campaignsStatus';
export const CODE_USERS = 'codeUsers';
export const FEEDBACKS = 'feedbacks';
export const IMAGES = 'images';
export const JOBS = 'jobs';
export const MEMBERS_PRIVATE = 'membersPrivate';
export const MESSAGES_UPDATED = 'messagesUpdated';
export const MESSAGES_DELETED = 'messagesDeleted';
export const MODERATION = 'moderation';
export const PATREON = 'patreon';
export const PATREON_USERS = 'patreonUsers';
export const PATRONS = 'patrons';
export const PHONE_NUMBERS = 'phoneNumbers';
export const REPORTS = 'reports';
export const SETTINGS = 'settings';
export const SHEET_TEMPLATE = 'sheetTemplate';
export const TRANSLATIONS = 'translations';
export const USER_ALIGNMENT = 'userAlignment';
/** For each campaign of a user whether they still belong to it: the cloud's access rules for nodes see no documents. */
export const USERS_CAMPAIGNS = 'usersCampaigns';
export const USERS_BLOCKED = 'usersBlocked';
export const USERS_MUTED = 'usersMuted';
export const USERS_PATREON = 'usersPatreon';
export const USERS_REPORTS_STATS = 'usersReportsStats';
export const USERS_SECURITY = 'usersSecurity';
export const USERS_UNCONFIRMED = 'usersUnconfirmed';
