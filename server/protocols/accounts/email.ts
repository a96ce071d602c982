import { type Call, type Desk, emailOf, newPasswordOf, textOf, withPassword } from './desk';
import { checkPassword, hashPassword } from './passwords';
import { refuse } from './refuse';

/** Signing up and in with a mail address. Waiting for a hash comes first: what follows it happens in one go. */
export const emailCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, brake, sessions } = desk;

  return {
    'accounts:signUp': async body => {
      const idToken = textOf(body, 'idToken');
      const email = emailOf(body);
      if (!email) {
        if (body.password !== undefined) refuse('MISSING_EMAIL');
        return sessions.open(sessions.newAccount(), 'anonymous');
      }
      const password = await hashPassword(newPasswordOf(body));
      // With a token the address joins the account that is signed in.
      const session = idToken ? sessions.readRecent(idToken) : undefined;
      const account = session?.account ?? sessions.newAccount();
      const holder = accounts.byEmail(email);
      if (holder && holder.uid !== account.uid) refuse('EMAIL_EXISTS');
      return sessions.open(withPassword(account, email, password), 'password', session?.signedInAt);
    },

    'accounts:signInWithPassword': async body => {
      const email = emailOf(body) ?? refuse('MISSING_EMAIL');
      const password = textOf(body, 'password') ?? refuse('MISSING_PASSWORD');
      const { uid, password: hash } = accounts.byEmail(email) ?? refuse('EMAIL_NOT_FOUND');
      if (!brake.isOpen(uid))
        refuse('TOO_MANY_ATTEMPTS_TRY_LATER : Too many wrong passwords. Try again later.');
      brake.count(uid);
      if (!hash || !(await checkPassword(password, hash))) refuse('INVALID_PASSWORD');
      brake.release(uid);
      return sessions.open(accounts.get(uid) ?? refuse('EMAIL_NOT_FOUND'), 'password');
    },

    'accounts:createAuthUri': body => {
      const account = accounts.byEmail(emailOf(body, 'identifier') ?? refuse('MISSING_IDENTIFIER'));
      const methods =
        account?.identities.map(({ providerId }) => providerId).filter(id => id !== 'phone') ?? [];
      return { registered: Boolean(account), signinMethods: methods, allProviders: methods };
    },
  };
};
