import type { AccountRecord, Identity } from '../../store/accounts';
import { isObject, parseObject } from '../http';
import { type Body, type Call, type Desk, emailOf, reclaim, textOf, withIdentity } from './desk';
import { refuse } from './refuse';
import type { Session } from './sessions';

/** Whether they vouch for the addresses of their users. Passwords and numbers have ids too, but need a proof. */
const PROVIDERS = new Map([
  ['google.com', true],
  ['apple.com', true],
  ['facebook.com', false],
]);

/**
 * Signing in with an account of Google, Facebook or Apple. None of them can be asked from here, so the
 * credential itself says who it is: a JSON text such as {"sub":"42","email":"g@example.org","email_verified":true}.
 */
export const providerCalls = (desk: Desk): Record<string, Call> => {
  const { accounts, sessions } = desk;

  /** The account of who has signed in already and gains another way to do so. */
  const link = ({ account }: Session, { identity, verified }: Credential): AccountRecord => {
    const { providerId, rawId, email } = identity;
    const isOther = (holder: AccountRecord | undefined) => holder && holder.uid !== account.uid;
    if (isOther(accounts.byIdentity(providerId, rawId))) refuse('FEDERATED_USER_ID_ALREADY_LINKED');
    if (email && isOther(accounts.byEmail(email))) refuse('EMAIL_EXISTS');
    return account.email || !email ? account : { ...account, email, emailVerified: verified };
  };

  return {
    'accounts:signInWithIdp': body => {
      if (!desk.takesProviders) refuse('OPERATION_NOT_ALLOWED');
      const credential = readCredential(body);
      const { identity, claims, verified, tokens } = credential;
      const { providerId, rawId, email, displayName, photoUrl } = identity;
      const idToken = textOf(body, 'idToken');
      const session = idToken ? sessions.read(idToken) : undefined;
      const about = {
        ...tokens,
        providerId,
        federatedId: `https://${providerId}/${rawId}`,
        email,
        emailVerified: verified,
        rawUserInfo: JSON.stringify(claims),
      };
      const enter = (account: AccountRecord, isNewUser = false) => {
        const identities = withIdentity(account, identity);
        const opened = sessions.open({ ...account, identities }, providerId, session?.signedInAt);
        return { ...about, ...opened, isNewUser };
      };

      if (session) return enter(link(session, credential));
      const holder = accounts.byIdentity(providerId, rawId);
      if (holder) return enter(holder);
      if (body.autoCreate === false) refuse('USER_NOT_FOUND');
      const sameEmail = email ? accounts.byEmail(email) : undefined;
      if (!sameEmail) {
        const account = { ...sessions.newAccount(), email, emailVerified: verified, displayName, photoUrl };
        return enter(account, true);
      }
      const providers = sameEmail.identities.map(known => known.providerId);
      if (!verified || providers.includes(providerId))
        return { ...about, needConfirmation: true, verifiedProvider: providers };
      return enter(sameEmail.emailVerified ? sameEmail : reclaim(sameEmail));
    },
  };
};

interface Credential {
  identity: Identity;
  claims: Body;
  verified: boolean;
  tokens: { oauthIdToken?: string; oauthAccessToken?: string };
}

const readCredential = (body: Body): Credential => {
  const form = new URLSearchParams(textOf(body, 'postBody') ?? refuse('MISSING_REQ_TYPE'));
  const providerId = form.get('providerId') || refuse('MISSING_PROVIDER_ID');
  const isTrusted = PROVIDERS.get(providerId) ?? refuse('INVALID_PROVIDER_ID');
  const oauthIdToken = form.get('id_token') ?? undefined;
  const oauthAccessToken = form.get('access_token') ?? undefined;
  const credential = oauthIdToken ?? oauthAccessToken ?? refuse('INVALID_CREDENTIAL_OR_PROVIDER_ID');
  // A real token of a provider keeps its claims in the middle part.
  const text = credential.startsWith('{')
    ? credential
    : Buffer.from(credential.split('.')[1] ?? '', 'base64url').toString();
  const claims: unknown = parseObject(text);
  const rawId = isObject(claims) ? textOf(claims, 'sub') : undefined;
  if (!isObject(claims) || !rawId) return refuse('INVALID_IDP_RESPONSE : The credential has no "sub"');
  const identity: Identity = {
    providerId,
    rawId,
    email: emailOf(claims),
    displayName: textOf(claims, 'name'),
    photoUrl: textOf(claims, 'picture'),
  };
  const verified = isTrusted && String(claims.email_verified) === 'true';
  return { identity, claims, verified, tokens: { oauthIdToken, oauthAccessToken } };
};
