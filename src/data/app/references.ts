/**
 * The collections and nodes that features read and write, each with its database and the form of its records. Where only
 * the server changes a record, features get a reader, which cannot write: they change it through a call of
 * `src/core/callables.ts`, and what writes the device's copies makes its own reference.
 */
import {
  ACTIVITY,
  ASKING_TO_JOIN,
  CAMPAIGNS,
  CONTACTS,
  INVITES,
  LOOOKING_FOR_PLAYERS,
  USERS,
  USERS_NOTIF,
  USERS_PRIVATE,
  USERS_STATUS,
} from '../../core/paths';
import { SOURCE } from '../db/vocabulary';
import type { CollectionReader, CollectionRef } from '../refs/types';
import { deviceDb, syncDb } from './databases';
import type {
  Activity,
  Campaign,
  Chat,
  Contact,
  Invite,
  JoinRequest,
  Listing,
  Presence,
  User,
  UserCampaign,
  UserNotif,
  UserPrivate,
} from './records';

const HOUR_IN_SECONDS = 3600;

/** One row for each campaign, private chat and own join request. */
export const fsChats: CollectionReader<Chat> = deviceDb.collection('chats');
export const fsCampaigns: CollectionReader<Campaign> = deviceDb.collection(CAMPAIGNS);
/** The user's own join requests. */
export const fsAskingToJoin: CollectionReader<JoinRequest> = deviceDb.collection(ASKING_TO_JOIN);
/** The open join requests to the user's own listings. */
export const askedToJoin: CollectionReader<JoinRequest> = deviceDb.collection('askedToJoin');

export const fsUserCampaigns = (userId: string): CollectionRef<UserCampaign> =>
  syncDb.collection(`${USERS}/${userId}/${CAMPAIGNS}`);
export const fsUserContacts = (userId: string): CollectionReader<Contact> =>
  syncDb.collection(`${USERS}/${userId}/${CONTACTS}`);
/** What moderators have told a user. */
export const fsUserActivities = (userId: string): CollectionReader<Activity> =>
  syncDb.collection(`${USERS}/${userId}/${ACTIVITY}`);
export const fsLookingForPlayers: CollectionReader<Listing> = syncDb.collection(LOOOKING_FOR_PLAYERS);
export const fsInvites: CollectionReader<Invite> = syncDb.collection(INVITES);

export const dbUsers = syncDb.ref<Record<string, User>>(USERS, {
  ttl: HOUR_IN_SECONDS,
  source: SOURCE.SERVER,
  wait: true,
});
export const dbUsersStatus = syncDb.ref<Record<string, Presence>>(USERS_STATUS, { source: SOURCE.SERVER });
export const dbUsersNotif = syncDb.ref<Record<string, UserNotif>>(USERS_NOTIF, { source: SOURCE.SERVER });
export const dbUsersPrivate = syncDb.ref<Record<string, UserPrivate>>(USERS_PRIVATE);
export const dbUsersPrivateLocale = (userId: string) => dbUsersPrivate.child(userId).child('locale');
