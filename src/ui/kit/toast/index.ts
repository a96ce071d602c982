/*
 * Offers the toast functions to the app's screens, and to the core through the host it registers.
 */
import { registerHost } from '../../../core/host';
import { toasts } from './toasts';

export { ToastContainer } from './ToastContainer';

const { success, error, warning, info, setCustomOptions } = toasts;

const Toast = { success, error, warning, info, setCustomOptions };
export default Toast;

registerHost({ toast: (kind, text, action) => Toast[kind](text, { action }) });
