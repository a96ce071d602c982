import { memo } from 'react';
import { ActivityIndicator, type ViewProps } from 'react-native';
import { useTranslation } from '../../i18n';
import { styleName } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';
import type { TextStatus } from './Text';
import { View } from './View';

const SIZES = { tiny: 14, small: 20, medium: 28, large: 36, giant: 48 };

export interface SpinnerProps extends ViewProps {
  size?: keyof typeof SIZES;
  status?: TextStatus;
  disabled?: boolean;
  /** Wins over the status. */
  color?: string;
  /** Takes the parent's whole space and stands in its middle. */
  fill?: boolean;
}

export const Spinner = memo(function Spinner({
  size = 'medium',
  status = 'primary',
  disabled,
  color,
  fill,
  ...rest
}: SpinnerProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const ownColor = disabled ? theme.textDisabledColor : theme[styleName('text', `${status}-color`)];
  const spinner = (
    <ActivityIndicator
      accessibilityLabel={t('shared:common.loading')}
      {...rest}
      size={SIZES[size]}
      color={color ?? ownColor}
    />
  );
  return fill ? (
    <View flex center style={{ width: '100%', height: '100%' }}>
      {spinner}
    </View>
  ) : (
    spinner
  );
});
Spinner.displayName = 'Spinner';
