import type { AuthProvider, User } from 'firebase/auth';

/** A window in which Google, Facebook or Apple asks the user itself. */
export interface ProviderWindow {
  signIn(provider: AuthProvider): Promise<unknown>;
  reauthenticate(user: User, provider: AuthProvider): Promise<unknown>;
}

/** Phones ask through kits of the providers, which no build holds yet. */
export const providerWindow: ProviderWindow | undefined = undefined;
