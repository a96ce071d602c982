import { memo } from 'react';
import { Spinner, type SpinnerProps } from '../kit/Spinner';
import { Text } from '../kit/Text';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';
import { ANIMATIONS } from './animations';
import { RawModal, type RawModalProps } from './RawModal';

export const LoadingContent = memo(function LoadingContent({ message }: { message?: string }) {
  const { colorBasic100 } = useTheme();
  return (
    <View center>
      <Spinner status="control" />
      {!!message && (
        <Text category="s1" textAlign="center" color={colorBasic100} mt={15}>
          {message}
        </Text>
      )}
    </View>
  );
});
LoadingContent.displayName = 'LoadingContent';

export type LoadingModalProps = Omit<RawModalProps, 'children'> & { message?: string };

export const LoadingModal = memo(function LoadingModal({ message, ...rest }: LoadingModalProps) {
  return (
    <RawModal
      animation={ANIMATIONS.FADE}
      accessibilityLabel={message}
      {...rest}
      dismissOnBackdropPress={false}
    >
      <LoadingContent message={message} />
    </RawModal>
  );
});
LoadingModal.displayName = 'LoadingModal';

/** A waiting panel inside a screen: it fills its parent and is no modal. */
export const SpinnerModal = memo(function SpinnerModal({ text, ...rest }: SpinnerProps & { text?: string }) {
  return (
    <View level="1" flex center>
      <Spinner {...rest} />
      {!!text && (
        <Text category="s2" textAlign="center" mt={20}>
          {text}
        </Text>
      )}
    </View>
  );
});
SpinnerModal.displayName = 'SpinnerModal';
