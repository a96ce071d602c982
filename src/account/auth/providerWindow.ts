import {
  type AuthCredential,
  type AuthProvider,
  FacebookAuthProvider,
  GoogleAuthProvider,
  reauthenticateWithCredential,
  signInWithCredential,
  type User,
} from 'firebase/auth';
import firebase from '../../core/cloud';
import { isIOS } from '../../core/env';

/** A window in which Google, Facebook or Apple asks the user itself. Gives false when it does not vouch for them. */
export interface ProviderWindow {
  signIn(provider: AuthProvider): Promise<boolean>;
  reauthenticate(user: User, provider: AuthProvider): Promise<boolean>;
  /** Asked once, at the sign-in. */
  checkHasPlayServices(): Promise<boolean>;
  checkAppleSignIn(): Promise<boolean>;
}

interface Proof {
  credential?: AuthCredential;
  email?: string;
}

// The kits are loaded when they are first needed: a local server asks none of them.
const loadApple = () => import('./kits/apple');
const loadGoogle = () => import('./kits/google');

const getProof = async (providerId: string): Promise<Proof> => {
  if (providerId === GoogleAuthProvider.PROVIDER_ID)
    return { credential: await (await loadGoogle()).getGoogleCredentials() };
  if (providerId === FacebookAuthProvider.PROVIDER_ID)
    return (await import('./kits/facebook')).getFacebookCredentials();
  const { getAppleCredentialsIOS, getAppleCredentialsAndroid } = await loadApple();
  return { credential: await (isIOS ? getAppleCredentialsIOS() : getAppleCredentialsAndroid()) };
};

const prove = async (
  { providerId }: AuthProvider,
  takeOver: (credential: AuthCredential) => Promise<unknown>,
) => {
  const { credential, email } = await getProof(providerId);
  if (!credential) return false;
  try {
    await takeOver(credential);
    return true;
  } catch (error) {
    // By the address the user is told of the other ways into the account.
    throw email ? Object.assign(error as Error, { email }) : error;
  }
};

/** Phones ask through the providers' own kits. */
export const providerWindow: ProviderWindow = {
  signIn: provider => prove(provider, credential => signInWithCredential(firebase.auth(), credential)),
  reauthenticate: (user, provider) =>
    prove(provider, credential => reauthenticateWithCredential(user, credential)),
  checkHasPlayServices: async () => (await loadGoogle()).checkHasPlayServices(),
  checkAppleSignIn: async () => (await loadApple()).checkAppleSignIn(),
};
