import { Loading } from '../../logout/Loading';
import { lazyScreen } from '../lazyScreen';
import { comingSoon } from '../ComingSoonScreen';

/** Comes with the app and not when it is first shown: a logout must work without a network. */
export { Loading };
export const Logout = lazyScreen(() => import('../../logout/Logout').then(code => code.Logout));
export const Updater = comingSoon('download-outline');
