import { type ReactElement, useContext } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DRAWER_WIDTH } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { Popover, ScrollView, useIsLargeScreen, View } from '../../ui/kit';
import { ANIMATIONS, RawModal } from '../../ui/modal';
import { FilterOptions } from './FilterOptions';

interface Props {
  visible: boolean;
  onDismiss: () => void;
}

function FilterPopover({ anchor, visible, onDismiss }: Props & { anchor: () => ReactElement }) {
  const { t } = useTranslation();
  return (
    <Popover
      anchor={anchor}
      visible={visible}
      placement="bottom end"
      onBackdropPress={onDismiss}
      accessibilityLabel={t('client:lookingForPlayers.filters.title')}
      style={{ width: DRAWER_WIDTH - 33 }}
    >
      <FilterOptions onApply={onDismiss} />
    </Popover>
  );
}

function FilterModal({ visible, onDismiss }: Props) {
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <RawModal
      visible={visible}
      animation={ANIMATIONS.SLIDE_UP}
      onDismiss={onDismiss}
      swipeDirection="down"
      onSwipeComplete={onDismiss}
      propagateSwipe
      style={layout.atBottom}
    >
      <View level="4" style={layout.grab} />
      <View level="1" style={[layout.sheet, { paddingBottom: 12 + (insets?.bottom ?? 0) }]}>
        <ScrollView style={layout.scroll}>
          <FilterOptions onApply={onDismiss} />
        </ScrollView>
      </View>
    </RawModal>
  );
}

/** Hangs from its button in wide windows, else rises from below. */
export function FilterPanel({ anchor, ...panel }: Props & { anchor: () => ReactElement }) {
  const isLarge = useIsLargeScreen();
  if (isLarge) return <FilterPopover anchor={anchor} {...panel} />;
  return (
    <>
      {anchor()}
      <FilterModal {...panel} />
    </>
  );
}

const layout = StyleSheet.create({
  atBottom: { margin: 0, marginTop: 40, justifyContent: 'flex-end' },
  grab: { alignSelf: 'center', width: 40, height: 5, borderRadius: 3, marginBottom: 8 },
  sheet: { flexShrink: 1, borderTopLeftRadius: 16, borderTopRightRadius: 16 },
  scroll: { flexGrow: 0 },
});
