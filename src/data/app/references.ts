/** The collections and nodes that features read and write, each with its database. */
import {
  ASKING_TO_JOIN,
  CAMPAIGNS,
  CONTACTS,
  INVITES,
  LOOOKING_FOR_PLAYERS,
  USERS,
  USERS_PRIVATE,
  USERS_STATUS,
} from '../../core/paths';
import { SOURCE } from '../db/vocabulary';
import { deviceDb, syncDb } from './databases';

const HOUR_IN_SECONDS = 3600;

/** One row for each campaign, private chat and own join request. */
export const fsChats = deviceDb.collection('chats');
export const fsCampaigns = deviceDb.collection(CAMPAIGNS);
/** The user's own join requests. */
export const fsAskingToJoin = deviceDb.collection(ASKING_TO_JOIN);
/** The open join requests to the user's own listings. */
export const askedToJoin = deviceDb.collection('askedToJoin');

export const fsUserCampaigns = (userId: string) => syncDb.collection(`${USERS}/${userId}/${CAMPAIGNS}`);
export const fsUserContacts = (userId: string) => syncDb.collection(`${USERS}/${userId}/${CONTACTS}`);
export const fsLookingForPlayers = syncDb.collection(LOOOKING_FOR_PLAYERS);
export const fsInvites = syncDb.collection(INVITES);

export const dbUsers = syncDb.ref(USERS, { ttl: HOUR_IN_SECONDS, source: SOURCE.SERVER, wait: true });
export const dbUsersStatus = syncDb.ref(USERS_STATUS, { source: SOURCE.SERVER });
export const dbUsersPrivate = syncDb.ref(USERS_PRIVATE);
export const dbUsersPrivateLocale = (userId: string) => dbUsersPrivate.child(userId).child('locale');
