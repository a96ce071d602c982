/*
 * Shows the same filter form in one of two containers, chosen by window size. The caller owns
 * visible and passes a function that draws the opening button; both containers hand onDismiss to
 * the form as its apply callback, so applying the filters also closes the panel. The form's draft
 * lives inside the container, so a window that grows or shrinks past the limit starts it afresh
 * from the stored filters.
 */
import { type ReactElement, useContext } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { DRAWER_WIDTH } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { Popover, ScrollView, useIsLargeScreen, View } from '../../ui/kit';
import { SheetModal } from '../../ui/modal';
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
  const { t } = useTranslation();
  // The context holds null without a provider, in which case the sheet keeps its plain padding of
  // 12; with a bottom inset of 34 it gets 46.
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <SheetModal
      accessibilityLabel={t('client:lookingForPlayers.filters.title')}
      visible={visible}
      onDismiss={onDismiss}
    >
      <View level="4" style={layout.grab} />
      <View level="1" style={[layout.sheet, { paddingBottom: 12 + (insets?.bottom ?? 0) }]}>
        <ScrollView style={layout.scroll}>
          <FilterOptions onApply={onDismiss} />
        </ScrollView>
      </View>
    </SheetModal>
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
  grab: { alignSelf: 'center', width: 40, height: 5, borderRadius: 3, marginBottom: 8 },
  sheet: { flexShrink: 1, borderTopLeftRadius: 16, borderTopRightRadius: 16 },
  scroll: { flexGrow: 0 },
});
