import {
  type AuthCredential,
  type AuthProvider,
  FacebookAuthProvider,
  GoogleAuthProvider,
  OAuthProvider,
  reauthenticateWithCredential,
  signInWithCredential,
  type User,
} from 'firebase/auth';
import firebase from '../../core/cloud';
import { chooseLocalPerson } from './chooseLocalPerson';
import { providerWindow } from './providerWindow';

interface Provider {
  name: string;
  create(): AuthProvider;
  createCredential(token: string): AuthCredential;
}

export const APPLE = 'apple.com';
export type Social = 'Apple' | 'Google' | 'Facebook';

/** What is asked of the provider beside the name. */
const withScopes = (provider: FacebookAuthProvider | OAuthProvider, ...scopes: string[]) => {
  for (const scope of scopes) provider.addScope(scope);
  return provider;
};

/** By the id under which an account remembers them. */
export const PROVIDERS: Record<string, Provider> = {
  [GoogleAuthProvider.PROVIDER_ID]: {
    name: 'Google',
    create: () => new GoogleAuthProvider(),
    createCredential: token => GoogleAuthProvider.credential(token),
  },
  [FacebookAuthProvider.PROVIDER_ID]: {
    name: 'Facebook',
    create: () => withScopes(new FacebookAuthProvider(), 'email'),
    createCredential: token => FacebookAuthProvider.credential(token),
  },
  [APPLE]: {
    name: 'Apple',
    create: () => withScopes(new OAuthProvider(APPLE), 'email', 'name'),
    createCredential: idToken => new OAuthProvider(APPLE).credential({ idToken }),
  },
};

/** The local server has no way to ask a provider. */
const isLocal = () => firebase.auth().emulatorConfig !== null;

/** Whose buttons the sign-in shows. */
export const getUsableProviders = async (): Promise<Social[]> => {
  const [hasAppleSignIn, hasPlayServices] = isLocal()
    ? [true, true]
    : await Promise.all([providerWindow.checkAppleSignIn(), providerWindow.checkHasPlayServices()]);
  return [
    ...(hasAppleSignIn ? ['Apple' as const] : []),
    ...(hasPlayServices ? ['Google' as const] : []),
    'Facebook',
  ];
};

const prove = async (
  id: string,
  withCredential: (credential: AuthCredential) => Promise<unknown>,
  withWindow: (provider: AuthProvider) => Promise<boolean>,
) => {
  const provider = PROVIDERS[id];
  if (!provider) throw new Error(`Unknown provider ${id}`);
  if (!isLocal()) return withWindow(provider.create());
  await withCredential(provider.createCredential(await chooseLocalPerson(provider.name)));
  return true;
};

/** False when the provider does not vouch for the person. */
export const signInWithProvider = (id: string) =>
  prove(
    id,
    credential => signInWithCredential(firebase.auth(), credential),
    provider => providerWindow.signIn(provider),
  );

/** False for who has only a password, and when the provider does not vouch for them. */
export const reauthenticateWithProvider = async (user: User) => {
  const id = user.providerData.find(({ providerId }) => Object.hasOwn(PROVIDERS, providerId))?.providerId;
  if (!id) return false;
  return prove(
    id,
    credential => reauthenticateWithCredential(user, credential),
    provider => providerWindow.reauthenticate(user, provider),
  );
};
