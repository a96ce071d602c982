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

export const canUseProviders = () => isLocal() || providerWindow !== undefined;

const prove = async (
  id: string,
  withCredential: (credential: AuthCredential) => Promise<unknown>,
  withWindow: (provider: AuthProvider) => Promise<unknown> | undefined,
) => {
  const provider = PROVIDERS[id];
  if (!provider) throw new Error(`Unknown provider ${id}`);
  if (isLocal()) await withCredential(provider.createCredential(await chooseLocalPerson(provider.name)));
  else await withWindow(provider.create());
};

export const signInWithProvider = (id: string) =>
  prove(
    id,
    credential => signInWithCredential(firebase.auth(), credential),
    provider => providerWindow?.signIn(provider),
  );

/** False for who has only a password. */
export const reauthenticateWithProvider = async (user: User) => {
  const id = user.providerData.find(({ providerId }) => Object.hasOwn(PROVIDERS, providerId))?.providerId;
  if (!id) return false;
  await prove(
    id,
    credential => reauthenticateWithCredential(user, credential),
    provider => providerWindow?.reauthenticate(user, provider),
  );
  return true;
};
