/**
 * The screens of the sign-in, which come with the page: what they import makes every first visit longer. So they take each
 * component from its own file, as `src/ui/kit` would bring all of them.
 */
export { EmailSignUp } from './EmailSignUp';
export { ForgotPassword } from './ForgotPassword';
export { Login } from './Login';
