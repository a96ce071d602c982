import { memo, useState } from 'react';
import { useTranslation } from '../../../i18n';
import { Input, type InputProps } from './Input';
import { InputAction } from './InputAction';

export interface PasswordProps extends InputProps {
  /** Leaves out the eye that shows what is typed. */
  hideShowPassword?: boolean;
}

export const Password = memo(function Password({ accessoryRight, hideShowPassword, ...rest }: PasswordProps) {
  const { t } = useTranslation();
  const [isShown, setShown] = useState(false);
  const eye = !hideShowPassword && (
    <InputAction
      icon={isShown ? 'eye-off-outline' : 'eye-outline'}
      label={t('shared:common.show')}
      isOn={isShown}
      onPress={() => setShown(!isShown)}
      onEnter={rest.onSubmitEditing as (() => void) | undefined}
    />
  );
  return (
    <Input
      autoCapitalize="none"
      autoCorrect={false}
      {...rest}
      accessoryRight={accessoryRight || eye}
      secureTextEntry={!isShown}
    />
  );
});
Password.displayName = 'Password';
