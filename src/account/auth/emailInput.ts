/** What makes an input one for e-mail addresses, to keyboards and password managers. */
export const EMAIL_INPUT = {
  keyboardType: 'email-address',
  autoComplete: 'email',
  textContentType: 'emailAddress',
  autoCapitalize: 'none',
  autoCorrect: false,
} as const;

/** What was typed into the sign-in, for the pages that it leads to. Not in their address, which browsers keep. */
export const typedEmail = { current: '' };
