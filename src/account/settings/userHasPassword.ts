import { EmailAuthProvider, type User } from 'firebase/auth';

/** False for who signs in only through Google, Facebook or Apple. */
export const userHasPassword = ({ providerData }: Pick<User, 'providerData'>) =>
  providerData.some(({ providerId }) => providerId === EmailAuthProvider.PROVIDER_ID);
