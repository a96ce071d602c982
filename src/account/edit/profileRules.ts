import { PASSWORD, USER_EDIT_PROFILE, validate } from '../../core/formRules';

export interface ProfileValues {
  name?: string;
  avatarUrl?: string | null;
  /** How a supporter is shown. */
  n?: string;
  h?: boolean;
  hs?: boolean;
  newPassword?: string;
  confirmNewPassword?: string;
}

/** Only who fills in both wants a password. */
export const hasNewPassword = ({ newPassword, confirmNewPassword }: ProfileValues) =>
  !!newPassword && !!confirmNewPassword;

export const checkProfile = (values: ProfileValues) =>
  validate(
    // An input that was emptied again counts as untouched.
    { ...values, confirmNewPassword: values.confirmNewPassword || undefined },
    hasNewPassword(values) ? { ...USER_EDIT_PROFILE, newPassword: PASSWORD } : USER_EDIT_PROFILE,
  );
