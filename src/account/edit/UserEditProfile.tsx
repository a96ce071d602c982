/*
 * Shows the profile form of the signed-in user, filled from the public user data, the private data
 * and the sign-in record. One editor holds the values, and the form gets its whole state and its
 * handlers by spreading that editor. Two parts depend on the account: the password inputs appear
 * only for a sign-in without a password, the warrior part only for users who carry that mark.
 * Deleting the account happens on a screen of its own.
 */
import { StyleSheet } from 'react-native';
import { AVATAR_TYPES } from '../../core/clientConstants';
import { useAuthUser } from '../../core/cloud';
import { FIELD_LIMITS } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { useCombinedMeta, useUser, useUserPrivate } from '../../data/app';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import type { ChoiceFieldProps } from '../../ui/form/choices/ChoiceField';
import { AvatarPicker } from '../../ui/images';
import { Button, Form, RowGroup, Screen, SettingsSwitch, Text, View } from '../../ui/kit';
import { WarriorBadge } from '../../ui/names';
import { userHasPassword } from '../settings/userHasPassword';
import { AccountFacts } from './AccountFacts';
import { NEW_PASSWORD_INPUT } from './passwordInput';
import { useProfileEditor } from './useProfileEditor';

/**
 * The uses below pass only field and title. Value and change handler are left for the surrounding
 * form to supply by field name, which is why they are optional.
 */
interface SwitchProps extends Pick<ChoiceFieldProps<boolean>, 'field' | 'value' | 'onChange' | 'disabled'> {
  title: string;
}

/**
 * Adapts a form field to the settings switch. Without a change handler a toggle does nothing.
 */
const FormSwitch = ({ title, value, onChange, disabled }: SwitchProps) => (
  <SettingsSwitch title={title} value={value} disabled={disabled} onChange={next => onChange?.(next)} />
);

/** What others see of the user, and what opens the account. */
export function UserEditProfile() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  // The sign-in record, not the stored user: it tells whether a password exists. While it is
  // missing, the password inputs stay hidden.
  const authUser = useAuthUser();
  const [user, userMeta] = useUser(useUserId());
  // While the private data is absent and still loading, the view below gets undefined even if the
  // user is already there. Otherwise the form could open with the warrior fields empty. Once
  // loading has ended without private data, the user alone is enough.
  const [userPrivate, privateMeta] = useUserPrivate();
  const meta = useCombinedMeta(userMeta, privateMeta);
  // Runs on every render, also before the data has arrived, because a hook can't be called
  // conditionally; both arguments may be undefined. The avatar picker reads name and picture from
  // the editor's values, so its preview follows what is typed before anything is saved. The
  // condition for the warrior inputs is the same one the editor checks before it saves them.
  const editor = useProfileEditor(user, userPrivate);
  return (
    <Screen level="2">
      <DataHandlerView data={!userPrivate && privateMeta.loading ? undefined : user} meta={meta}>
        <Form {...editor} style={layout.form} contentContainerStyle={layout.page}>
          <AvatarPicker
            field="avatarUrl"
            avatarType={AVATAR_TYPES.USER}
            user={user && { ...user, name: editor.values.name, avatarUrl: editor.values.avatarUrl }}
          />
          <Form.Input
            field="name"
            required
            label={t('client:user.edit.nickname')}
            maxLength={FIELD_LIMITS.ALIAS}
          />
          {authUser && !userHasPassword(authUser) && (
            <View style={layout.password}>
              <Text category="p2" textAlign="center">
                {t('client:user.edit.createPassword')}
              </Text>
              <Form.Password
                field="newPassword"
                label={t('client:settings.changePassword.newPassword')}
                {...NEW_PASSWORD_INPUT}
              />
              <Form.Password
                field="confirmNewPassword"
                label={t('client:settings.changePassword.confirmNewPassword')}
                {...NEW_PASSWORD_INPUT}
              />
            </View>
          )}
          <AccountFacts fbUser={authUser} userPrivate={userPrivate} />
          {!!user?.protected?.warrior && (
            <View style={layout.warrior}>
              <Form.Section
                title={t('client:user.warrior.title')}
                subtitle={t('client:user.warrior.subtitle')}
                accessory={<WarriorBadge category="h6" />}
              />
              <Form.Input
                field="n"
                label={t('client:user.warrior.name')}
                subtitle={t('client:user.warrior.nameSubtitle')}
                maxLength={FIELD_LIMITS.WARRIOR_NAME}
              />
              <RowGroup>
                <FormSwitch field="h" title={t('client:user.warrior.hideWarriorsList')} />
                <FormSwitch field="hs" title={t('client:user.warrior.hideSword')} />
              </RowGroup>
            </View>
          )}
          <Button
            size="small"
            status="danger"
            appearance="outline"
            icon="trash-2-outline"
            onPress={() => navigation.navigate('USER_DELETE_ACCOUNT')}
            style={layout.remove}
          >
            {t('client:user.edit.deleteAccount')}
          </Button>
        </Form>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  form: { flex: 1, margin: 0 },
  page: { padding: 15, paddingBottom: 24, gap: 12 },
  password: { gap: 8 },
  warrior: { gap: 8 },
  remove: { alignSelf: 'center', marginTop: 12 },
});
