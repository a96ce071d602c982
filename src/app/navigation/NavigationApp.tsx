import { waitPersist } from '../../core/store';
import { useAuthListener } from '../startup/useAuthListener';
import { getUserActive } from '../startup/userActive';
import { lazyScreen } from './lazyScreen';
import { loadSignedIn, prepareSignedIn } from './loadSignedIn';
import { SignedOut } from './SignedOut';

const SignedIn = lazyScreen(() => loadSignedIn().then(code => code.SignedIn));

// What will show is known long before it may: its code and data come while the app waits for its settings.
waitPersist()
  .then(() => (getUserActive() ? prepareSignedIn() : undefined))
  .catch(() => undefined); // the screen asks again, and says so

/** The top navigator of the app's own route. */
export const NavigationApp = () => (useAuthListener() ? <SignedIn /> : <SignedOut />);
