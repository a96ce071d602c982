import type { AccountRecord } from '../../store/accounts';
import { type Body, type Call, type Desk, emailOf, newPasswordOf, textOf, withPassword } from './desk';
import { withEmail } from './mailCodes';
import { hashPassword } from './passwords';
import { refuse } from './refuse';

/** What the signed-in person reads and changes about the account. */
export const profileCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, sessions } = desk;
  return {
    'accounts:lookup': body => ({ users: [describe(sessions.read(textOf(body, 'idToken')).account)] }),

    'accounts:update': async body => {
      const idToken = textOf(body, 'idToken');
      const email = emailOf(body);
      const changesPassword = textOf(body, 'password') !== undefined;
      const password = changesPassword ? await hashPassword(newPasswordOf(body)) : undefined;
      const givesAway = email || password || body.deleteProvider !== undefined;
      const session = givesAway ? sessions.readRecent(idToken) : sessions.read(idToken);
      const holder = email ? accounts.byEmail(email) : undefined;
      if (holder && holder.uid !== session.account.uid) refuse('EMAIL_EXISTS');

      let account = withoutProviders(session.account, body.deleteProvider);
      if (body.displayName !== undefined) account = { ...account, displayName: textOf(body, 'displayName') };
      if (body.photoUrl !== undefined) account = { ...account, photoUrl: textOf(body, 'photoUrl') };
      if (email && email !== account.email) account = withEmail(account, email, false);
      if (password) account = withPassword(account, account.email ?? refuse('MISSING_EMAIL'), password);
      if (password) desk.codes.removeKeys(account.uid);
      const opened = sessions.open(account, session.provider, session.signedInAt);
      return { ...opened, ...describe(account) };
    },

    'accounts:delete': body => {
      accounts.remove(sessions.readRecent(textOf(body, 'idToken')).account.uid);
      return {};
    },
  };
};

export const withoutProviders = (account: AccountRecord, removed: Body[string]): AccountRecord => {
  if (!Array.isArray(removed)) return account;
  return {
    ...account,
    identities: account.identities.filter(({ providerId }) => !removed.includes(providerId)),
    password: removed.includes('password') ? undefined : account.password,
    phoneNumber: removed.includes('phone') ? undefined : account.phoneNumber,
  };
};

/** The account as the client shows it. Without a `passwordHash` it would take the user for an anonymous one. */
export const describe = (account: AccountRecord) => ({
  localId: account.uid,
  email: account.email,
  emailVerified: account.emailVerified,
  displayName: account.displayName,
  photoUrl: account.photoUrl,
  phoneNumber: account.phoneNumber,
  passwordHash: account.password && 'set',
  providerUserInfo: account.identities.map(identity => ({
    ...identity,
    federatedId: identity.rawId,
    displayName: identity.displayName ?? account.displayName,
    photoUrl: identity.photoUrl ?? account.photoUrl,
  })),
  createdAt: String(account.createdAt),
  lastLoginAt: String(account.lastLoginAt),
});
