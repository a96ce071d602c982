/*
 * Connects the profile form to the calls that store it. The editor compares against the stored
 * values, checks with the profile rules and calls save, which handles the password first, then the
 * profile, then the warrior fields.
 */
import { useEditor } from '../../app/navigation/useEditor';
import { logEvent } from '../../core/analytics';
import { callableUserPatreonUpdate, callableUserUpdate } from '../../core/callables';
import { Toast } from '../../core/toast';
import type { User, UserPrivate } from '../../data/app';
import { t } from '../../i18n';
import { createPassword } from './createPassword';
import { checkProfile, hasNewPassword, type ProfileValues } from './profileRules';

/**
 * The keys are present with undefined, so spreading this over other values really empties both
 * inputs.
 */
const NO_PASSWORD = { newPassword: undefined, confirmNewPassword: undefined };

const saveProfile = async ({ name, avatarUrl }: ProfileValues) => {
  await callableUserUpdate({ name, avatarUrl });
  logEvent('USER_UPDATED');
};

const savePatreon = async ({ n, h, hs }: ProfileValues) => {
  await callableUserPatreonUpdate({ n, h, hs });
  logEvent('USER_PATREON_SAVED');
};

/** Saves only what has changed, part by part: what went well before a failure stays saved. */
export const useProfileEditor = (user?: User, userPrivate?: UserPrivate) => {
  const { n, h, hs } = userPrivate?.patreon ?? {};

  // The keys of edited decide what is sent, while the contents come from values. If edited is { h:
  // true }, the profile call is skipped, and a warrior's n, h and hs go out together.
  const save = async (values: ProfileValues, edited: ProfileValues) => {
    const isEdited = (...fields: (keyof ProfileValues)[]) => fields.some(field => field in edited);
    // Tells the catch block whether the failure came after the password was already created.
    let hasPasswordNow = false;
    try {
      if (hasNewPassword(values)) {
        await createPassword(values.newPassword ?? '');
        hasPasswordNow = true;
      }
      if (isEdited('name', 'avatarUrl')) await saveProfile(values);
      if (user?.protected?.warrior && isEdited('n', 'h', 'hs')) await savePatreon(values);
      Toast.success(t('client:user.edit.profileUpdated'));
    } catch (error) {
      // Sent again, it would be refused, and its inputs are gone.
      if (hasPasswordNow) editor.onChange(shown => ({ ...shown, ...NO_PASSWORD }));
      // Passed on so that the caller of save learns that not everything was stored.
      throw error;
    }
  };

  // The type is written out because save refers to editor, which is itself built from save. That
  // works at run time since save reads it only when called, after the assignment.
  const editor: ReturnType<typeof useEditor<ProfileValues>> = useEditor<ProfileValues>({
    context: 'UserEditProfile onSave',
    stored: { name: user?.name, avatarUrl: user?.avatarUrl, n, h, hs, ...NO_PASSWORD },
    rules: checkProfile,
    save,
  });
  return editor;
};
