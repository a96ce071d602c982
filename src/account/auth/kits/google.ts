/*
 * Gets a Firebase credential from the Google kit and checks beforehand whether Play services are
 * there. Both functions configure the kit themselves, so neither relies on the other having run
 * first.
 */
import {
  GoogleSignin,
  isCancelledResponse,
  isErrorWithCode,
  statusCodes,
} from '@react-native-google-signin/google-signin';
import { GoogleAuthProvider } from 'firebase/auth';
import buildConfig, { isIOS } from '../../../core/env';
import { internalError } from '../../../core/errors';
import { createCancellation } from './cancellation';

/** The kit forgets it with each run, and who is signed in meets no sign-in before they are asked once more. */
const configure = () =>
  GoogleSignin.configure({
    webClientId: buildConfig.GOOGLE_WEB_CLIENT_ID,
    offlineAccess: true,
    ...(isIOS && { iosClientId: buildConfig.GOOGLE_CLIENT_ID }),
  });

export const checkHasPlayServices = async () => {
  try {
    await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
    configure();
    return true;
  } catch (error) {
    // The failure is reported here and becomes false, so the caller has an answer and no error to
    // catch.
    internalError(error, 'loginWithSocial hasPlayServices');
    return false;
  }
};

export const getGoogleCredentials = async () => {
  try {
    configure();
    // A cancellation can come as a response, as here, or as an error with a code, as in the catch
    // below. Both end as the same error; the one thrown here passes through that catch and is
    // still a cancellation afterwards.
    if (isCancelledResponse(await GoogleSignin.signIn())) throw createCancellation();
    const { idToken, accessToken } = await GoogleSignin.getTokens();
    return GoogleAuthProvider.credential(idToken, accessToken);
  } catch (error) {
    const isCancelled = isErrorWithCode(error) && error.code === statusCodes.SIGN_IN_CANCELLED;
    throw isCancelled ? createCancellation() : error;
  }
};
