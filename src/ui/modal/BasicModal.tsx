import { memo, type ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { isWeb } from '../../core/env';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { TouchableOpacity } from '../kit/Touchable';
import { View } from '../kit/View';
import { ANIMATIONS } from './animations';
import { RawModal, type RawModalProps } from './RawModal';

interface ContentProps {
  onDismiss?: () => void;
  showClose?: boolean;
  children?: ReactNode;
}

export const BasicContent = memo(function BasicContent({
  onDismiss,
  showClose = true,
  children,
}: ContentProps) {
  const { t } = useTranslation();
  return (
    <View level="1" p={15} style={layout.panel}>
      {showClose && (
        <TouchableOpacity
          accessibilityLabel={t('shared:common.cancel')}
          hitSlop={10}
          style={layout.close}
          onPress={onDismiss}
        >
          <Icon name="close" size={24} />
        </TouchableOpacity>
      )}
      {children}
    </View>
  );
});
BasicContent.displayName = 'BasicContent';

export const BasicModal = memo(function BasicModal({
  onDismiss,
  showClose,
  children,
  ...rest
}: RawModalProps & ContentProps) {
  return (
    <RawModal animation={ANIMATIONS.FADE} {...rest} onDismiss={onDismiss}>
      <BasicContent onDismiss={onDismiss} showClose={showClose}>
        {children}
      </BasicContent>
    </RawModal>
  );
});
BasicModal.displayName = 'BasicModal';

const layout = StyleSheet.create({
  panel: { flexShrink: 1, borderRadius: 10, ...(isWeb && { paddingTop: 25 }) },
  close: { position: 'absolute', top: 0, right: 0, zIndex: 1, padding: 3 },
});
