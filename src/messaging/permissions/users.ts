/*
 * Works out what a user may do from their profile. getUserStatus turns the flags of the record
 * into a list of statuses, and getUserPermissions holds that list against the rows of
 * USER_PERMISSIONS. No row asks for the phone: checkUserCanEnableLFP reads it straight from the
 * record.
 */
import { evaluate, hasAll } from './evaluate';
import type { Maybe } from './roles';

/** The public profile; only the server writes what is `protected`. */
export interface UserRecord {
  deleted?: boolean | null;
  protected?: {
    banned?: boolean | null;
    warrior?: boolean | null;
    mobileConfirmed?: boolean | null;
    legalAge?: boolean | null;
  } | null;
}

export const USER_STATUS = {
  ACTIVE: 'ACTIVE',
  WARRIOR: 'WARRIOR',
  MOBILE_CONFIRMED: 'MOBILE_CONFIRMED',
  LEGAL_AGE: 'LEGAL_AGE',
} as const;
type UserStatus = keyof typeof USER_STATUS;

export const USER_ACTIONS = {
  ENABLE_LFP: 'ENABLE_LFP',
  CAN_ERP: 'CAN_ERP',
  EDIT: 'EDIT',
  EDIT_WARRIOR: 'EDIT_WARRIOR',
} as const;
type UserAction = keyof typeof USER_ACTIONS;

const { ACTIVE, WARRIOR, LEGAL_AGE } = USER_STATUS;

export const USER_PERMISSIONS: Readonly<Record<UserAction, { status?: readonly UserStatus[] }>> = {
  ENABLE_LFP: { status: [ACTIVE] },
  CAN_ERP: { status: [ACTIVE, LEGAL_AGE] },
  EDIT: { status: [ACTIVE] },
  EDIT_WARRIOR: { status: [ACTIVE, WARRIOR] },
};

/**
 * Without a user there is no status at all, not even ACTIVE; a profile without `protected` is
 * still ACTIVE unless it is deleted.
 */
export const getUserStatus = (user: Maybe<UserRecord>) => {
  if (!user) return [];
  const { banned, warrior, mobileConfirmed, legalAge } = user.protected ?? {};
  const facts: [UserStatus, unknown][] = [
    ['ACTIVE', !user.deleted && !banned],
    ['WARRIOR', warrior],
    ['MOBILE_CONFIRMED', mobileConfirmed],
    ['LEGAL_AGE', legalAge],
  ];
  // Null and undefined flags drop out here: a record with only `legalAge` set gives ACTIVE and
  // LEGAL_AGE.
  return facts.filter(([, holds]) => holds).map(([status]) => status);
};

export const getUserPermissions = (user: Maybe<UserRecord>) => {
  const statuses = getUserStatus(user);
  return evaluate(USER_PERMISSIONS, row => hasAll(statuses, row.status));
};

/** Whether a user may list campaigns at all; the phone counts while the remote configuration asks for it. */
export const checkUserCanEnableLFP = (user: Maybe<UserRecord>, requirePhone: boolean) =>
  getUserPermissions(user).ENABLE_LFP && (!requirePhone || !!user?.protected?.mobileConfirmed);
