import { waitPersist } from '../../core/store';
import { useAuthListener } from '../startup/useAuthListener';
import { getUserActive } from '../startup/userActive';
import { lazyScreen } from './lazyScreen';

// Signing in and playing need little of each other's code.
const loadSignedOut = () => import('./SignedOut').then(code => code.SignedOut);
const loadSignedIn = () => import('./SignedIn').then(code => code.SignedIn);
const SignedOut = lazyScreen(loadSignedOut);
const SignedIn = lazyScreen(loadSignedIn);

// What will show is known long before it may: its code comes while the app waits for its settings.
waitPersist()
  .then(() => (getUserActive() ? loadSignedIn() : loadSignedOut()))
  .catch(() => undefined); // the screen asks again, and says so

/** The top navigator of the app's own route. */
export const NavigationApp = () => (useAuthListener() ? <SignedIn /> : <SignedOut />);
