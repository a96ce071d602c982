import type { ComponentType, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { AvatarType } from '../../core/clientConstants';
import { catchUnknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { type AvatarProps, getAvatarComponentByType } from '../avatar';
import { ChoiceField, type ChoiceFieldProps } from '../form/choices/ChoiceField';
import { Button } from '../kit/Button';
import { Icon } from '../kit/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { openImageSelector } from './openImageSelector';
import { EDITOR_CHARACTER_AVATAR_PROPS } from './presets';

type Own = 'source' | 'badge' | 'onPress' | 'style' | 'disabled';

/** What the avatar of each type is drawn from, such as `user` or `character`, goes on to it. */
interface AvatarPickerProps
  extends ChoiceFieldProps<string | null>,
    Omit<AvatarProps, Own | keyof ChoiceFieldProps<unknown>> {
  avatarType: AvatarType;
  onAvatarRemove?: () => void;
  /** Stands in while there is neither a picture nor a name. */
  icon?: ReactNode;
  user?: object;
  character?: object;
  campaign?: object;
}

/**
 * The form field of an avatar. Its value is a new picture as data URL, the link of the stored one, or null once the user
 * has removed it: just what the server takes.
 */
export function AvatarPicker({
  value,
  onChange,
  onAvatarRemove,
  avatarType,
  icon,
  size = 'huge',
  label,
  subtitle,
  required,
  labelCategory,
  error,
  disabled,
  style,
  ref,
  field: _field,
  name: _name,
  submit: _submit,
  ...rest
}: AvatarPickerProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  // Each type has properties of its own, which the caller gives.
  const Avatar = getAvatarComponentByType(avatarType) as ComponentType<AvatarProps>;

  const change = async (pick: (value: string | null) => void) => {
    const result = await openImageSelector({ editorProps: EDITOR_CHARACTER_AVATAR_PROPS });
    if (result?.image) pick(result.image);
  };
  return (
    <ChoiceField {...{ label, subtitle, required, labelCategory, error, ref }} style={[layout.field, style]}>
      {(pick, spoken) => (
        <>
          <Avatar
            {...rest}
            {...spoken}
            size={size}
            source={value}
            icon={!value && icon}
            disabled={disabled}
            accessibilityLabel={t(value ? 'client:user.edit.changeAvatar' : 'client:user.edit.addAvatar')}
            onPress={() => void change(pick(onChange)).catch(catchUnknownError('AvatarPicker'))}
            badge={
              <View
                style={[
                  layout.badge,
                  { backgroundColor: theme.colorPrimary500, borderColor: theme.backgroundBasicColor1 },
                ]}
              >
                <Icon name="edit" size={14} fill={theme.colorBasic100} />
              </View>
            }
          />
          {!!value && (
            <Button
              size="tiny"
              status="danger"
              appearance="ghost"
              disabled={disabled}
              onPress={() => {
                onAvatarRemove?.();
                pick(onChange)(null);
              }}
            >
              {t('client:user.edit.removeAvatar')}
            </Button>
          )}
        </>
      )}
    </ChoiceField>
  );
}

const layout = StyleSheet.create({
  field: { alignItems: 'center', gap: 8 },
  badge: { padding: 5, borderRadius: 50, borderWidth: 2 },
});
