import { Loading } from '../../logout/Loading';
import { comingSoon } from '../ComingSoonScreen';
import { lazyScreen } from '../lazyScreen';

/** Comes with the app and not when it is first shown: a logout must work without a network. */
export { Loading };
export const Logout = lazyScreen(() => import('../../logout/LogoutRoute').then(code => code.Logout));
export const Updater = comingSoon('download-outline');
