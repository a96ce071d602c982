/*
 * Gets a Firebase credential from Apple's sign-in, by the system's own dialog on iOS and by a
 * configured service on Android. Both ways pass the token and the raw nonce to createCredential,
 * and both turn a cancelled dialog into the common cancellation error, while other errors are
 * thrown on unchanged.
 */
import { appleAuth, appleAuthAndroid } from '@invertase/react-native-apple-authentication';
import { OAuthProvider } from 'firebase/auth';
import buildConfig, { isIOS } from '../../../core/env';
import { generateId } from '../../../core/ids';
import { getErrorCode } from '../../../core/networkErrors';
import { createCancellation } from './cancellation';

const ID_LENGTH = 24;
/**
 * UNKNOWN is treated like a cancellation too, so such an error is not reported to the user.
 */
const CANCELLED: readonly unknown[] = [appleAuth.Error.UNKNOWN, appleAuth.Error.CANCELED];

const createCredential = (idToken?: string | null, rawNonce?: string) =>
  new OAuthProvider('apple.com').credential({ idToken: idToken ?? undefined, rawNonce });

export const checkAppleSignIn = () => isIOS || appleAuthAndroid.isSupported;

/** Nothing when the system does not vouch for the person. */
export const getAppleCredentialsIOS = async () => {
  try {
    const { user, identityToken, nonce } = await appleAuth.performRequest({
      requestedOperation: appleAuth.Operation.LOGIN,
      requestedScopes: [appleAuth.Scope.EMAIL, appleAuth.Scope.FULL_NAME],
    });
    // A token alone is not enough: unless the state is AUTHORIZED the result is undefined, which
    // the caller must handle apart from a thrown error.
    const state = await appleAuth.getCredentialStateForUser(user);
    return state === appleAuth.State.AUTHORIZED ? createCredential(identityToken, nonce) : undefined;
  } catch (error) {
    throw CANCELLED.includes(getErrorCode(error)) ? createCancellation() : error;
  }
};

export const getAppleCredentialsAndroid = async () => {
  const rawNonce = generateId(ID_LENGTH);
  appleAuthAndroid.configure({
    clientId: buildConfig.APPLE_SERVICE_ID,
    redirectUri: buildConfig.APPLE_RETURN_URL,
    responseType: appleAuthAndroid.ResponseType.ALL,
    scope: appleAuthAndroid.Scope.ALL,
    nonce: rawNonce,
    state: generateId(ID_LENGTH),
  });
  try {
    const { id_token: idToken, nonce } = await appleAuthAndroid.signIn();
    // Firebase compares the raw nonce with the hashed one inside the token. If the answer brings
    // none, the one generated for this request is used.
    return createCredential(idToken, nonce ?? rawNonce);
  } catch (error) {
    // Here the cancellation is known by its message, not by a code as on iOS.
    throw (error as Error).message === 'E_SIGNIN_CANCELLED_ERROR' ? createCancellation() : error;
  }
};
