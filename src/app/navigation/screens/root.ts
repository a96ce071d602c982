import { lazyScreen } from '../lazyScreen';

// These come with the app and not when they are first shown: a logout must work without a network.
export { Loading } from '../../logout/Loading';
export { Logout } from '../../logout/LogoutRoute';
export const Updater = lazyScreen(() => import('../../updates/Updater').then(code => code.Updater));
