import type { ReactNode } from 'react';
import { useTranslation } from '../../i18n';
import { Text } from '../kit/Text';
import { View } from '../kit/View';

export function PadHeader({ children }: { children?: ReactNode }) {
  const { t } = useTranslation();
  return (
    <View row align="center" justify="space-between" ph={16} style={{ minHeight: 52 }}>
      <Text category="s1" accessibilityRole="header">
        {t('client:imageSelector.photosCamera')}
      </Text>
      {children}
    </View>
  );
}
