import { useAuthListener } from '../startup/useAuthListener';
import { lazyScreen } from './lazyScreen';

// Signing in and playing need little of each other's code.
const SignedOut = lazyScreen(() => import('./SignedOut').then(code => code.SignedOut));
const SignedIn = lazyScreen(() => import('./SignedIn').then(code => code.SignedIn));

/** The top navigator of the app's own route. */
export const NavigationApp = () => (useAuthListener() ? <SignedIn /> : <SignedOut />);
