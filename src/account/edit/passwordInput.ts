import { FIELD_LIMITS } from '../../core/constants';

/** What makes an input one for a password that is only now chosen, to password managers too. */
export const NEW_PASSWORD_INPUT = {
  maxLength: FIELD_LIMITS.PASSWORD,
  hideRemainingChars: true,
  autoComplete: 'new-password',
  textContentType: 'newPassword',
} as const;
