import { EMAIL_PATTERN } from '../../../src/core/constants';
import type { AccountRecord, AccountStore, Identity } from '../../store/accounts';
import type { CodeStore } from '../../store/codes';
import type { Outbox } from '../../store/outbox';
import type { Brake } from './passwords';
import { refuse } from './refuse';
import type { Sessions } from './sessions';

/** What every call about accounts works with. */
export interface Desk {
  accounts: AccountStore;
  codes: CodeStore;
  sessions: Sessions;
  now: () => number;
  /** Slows down who guesses passwords. */
  brake: Brake;
  /** For those the access rules have shut out: they keep the account, with its address and as it is. */
  isBanned: (uid: string) => boolean;
  /** The one that this person chose in the app. */
  languageOf: (uid: string) => string | undefined;
  outbox: Pick<Outbox, 'mail' | 'text'>;
  /** Where a person ends up who follows the link of a mail. */
  actionAddress: () => string;
  /** Credentials of Google, Facebook and Apple are taken at their word, so only while nobody else can reach the server. */
  takesProviders: boolean;
  /** A test may sign in as anybody, with {"uid":"…"} as a custom token. */
  isTest: () => boolean;
}

export type Body = Record<string, unknown>;
export type Call = (body: Body, deviceLanguage?: string) => object | Promise<object>;

export const textOf = (body: Body, key: string): string | undefined => {
  const value = body[key];
  return typeof value === 'string' && value ? value : undefined;
};

/** The app's sign-in form takes no longer ones. */
const LONGEST_PASSWORD = 30;

export const emailOf = (body: Body, key = 'email'): string | undefined => {
  const email = textOf(body, key)?.trim().toLowerCase();
  if (email && (email.length > 254 || !EMAIL_PATTERN.test(email))) refuse('INVALID_EMAIL');
  return email;
};

export const newPasswordOf = (body: Body, key = 'password'): string => {
  const password = textOf(body, key) ?? refuse('MISSING_PASSWORD');
  if (password.length < 6) refuse('WEAK_PASSWORD : Password should be at least 6 characters');
  if (password.length > LONGEST_PASSWORD)
    refuse('PASSWORD_DOES_NOT_MEET_REQUIREMENTS : The password is too long');
  return password;
};

/** An identity takes the place of the one from the same provider. */
export const withIdentity = (account: AccountRecord, identity: Identity): Identity[] => [
  ...account.identities.filter(({ providerId }) => providerId !== identity.providerId),
  identity,
];

/** Whoever opened the account never proved that the address is theirs, so their ways in are closed. */
export const reclaim = (account: AccountRecord): AccountRecord => ({
  ...account,
  emailVerified: true,
  password: undefined,
  phoneNumber: undefined,
  identities: [],
  sessionsSince: Date.now(),
});

export const withPassword = (account: AccountRecord, email: string, password: string): AccountRecord => ({
  ...account,
  email,
  emailVerified: account.emailVerified && account.email === email,
  password,
  identities: withIdentity(account, { providerId: 'password', rawId: email, email }),
  sessionsSince: Date.now(),
});
