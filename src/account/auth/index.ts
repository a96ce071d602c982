/** The screens of the sign-in, which come with the page: what they import makes every first visit longer. */
export { EmailSignUp } from './EmailSignUp';
export { ForgotPassword } from './ForgotPassword';
export { Login } from './Login';
export { VerifyEmail } from './VerifyEmail';
