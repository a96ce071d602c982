/** The screens of the sign-in, loaded together. */
export { EmailSignUp } from './EmailSignUp';
export { ForgotPassword } from './ForgotPassword';
export { InitialSetup } from './InitialSetup';
export { Login } from './Login';
export { VerifyEmail } from './VerifyEmail';
