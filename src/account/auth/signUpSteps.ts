/** What follows for who has just signed up: one file, so that nobody waits between the two. */
export { InitialSetup } from './InitialSetup';
export { VerifyEmail } from './VerifyEmail';
