/*
 * Signs in with the Facebook kit and gives back a Firebase credential together with the address
 * from the profile, which is undefined when the profile or its address is missing.
 */
import { FacebookAuthProvider } from 'firebase/auth';
import { AccessToken, LoginManager, Profile, Settings } from 'react-native-fbsdk-next';
import buildConfig from '../../../core/env';
import { thrownUnexpected } from '../../../core/errors';
import { createCancellation } from './cancellation';

// Runs on import, so the ID is in place before initializeSDK is called below.
if (buildConfig.FACEBOOK_APP_ID) Settings.setAppID(buildConfig.FACEBOOK_APP_ID);

/** With the address that the provider knows: by it an account with another way in is found. */
export const getFacebookCredentials = async () => {
  Settings.initializeSDK();
  const { isCancelled } = await LoginManager.logInWithPermissions(['public_profile', 'email']);
  if (isCancelled) throw createCancellation();
  // A login that was not cancelled should have left a token; without one the sign-in ends here,
  // before a credential is built.
  const token = (await AccessToken.getCurrentAccessToken()) ?? thrownUnexpected();
  const profile = await Profile.getCurrentProfile();
  return {
    credential: FacebookAuthProvider.credential(token.accessToken),
    email: profile?.email ?? undefined,
  };
};
