/*
 * Shows a menu as a sheet from below. The options come from useOptions and are drawn by Options
 * inside a scroll view, with the warning under them. The same onDismiss goes to the sheet and to
 * the entries, so either can ask for the end.
 */
import { type ReactNode, useContext, useId } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { isWeb } from '../../core/env';
import { ScrollView } from '../kit/ScrollView';
import { View } from '../kit/View';
import { SheetModal } from '../modal/SheetModal';
import { useTheme } from '../theme/ThemeProvider';
import { Options, OptionsWarning } from './Options';
import { type OptionsSource, useOptions } from './useOptions';

export interface OptionsModalProps extends OptionsSource {
  accessibilityLabel: string;
  onDismiss: () => void;
  HeaderComponent?: ReactNode;
  warning?: string;
  /** Its words are as large as those of a message. */
  isLarge?: boolean;
}

const EDGE = 10;

export function OptionsModal({
  accessibilityLabel,
  onDismiss,
  HeaderComponent,
  warning,
  isLarge,
  ...source
}: OptionsModalProps) {
  // `visible` stays inside source, as both this hook and the sheet need it.
  const options = useOptions(source);
  const warningId = useId();
  const theme = useTheme();
  // Null without a provider, which counts as an inset of 0. With a bottom inset of 34 the sheet
  // gets a margin of 10 + 34 = 44.
  const insets = useContext(SafeAreaInsetsContext);
  return (
    <SheetModal accessibilityLabel={accessibilityLabel} visible={source.visible} onDismiss={onDismiss}>
      <View level="1" style={[layout.sheet, { marginBottom: EDGE + (insets?.bottom ?? 0) }]}>
        {!isWeb && <View style={[layout.handle, { backgroundColor: theme.colorBasicTransparent500 }]} />}
        <ScrollView style={layout.scroll}>
          <Options {...{ options, onDismiss, HeaderComponent, isLarge }} describedBy={warning && warningId} />
          {!!warning && <OptionsWarning id={warningId}>{warning}</OptionsWarning>}
        </ScrollView>
      </View>
    </SheetModal>
  );
}

/**
 * The sheet may shrink and its scroll view does not grow: a short menu stays as low as its
 * entries, a long one can scroll.
 */
const layout = StyleSheet.create({
  sheet: { flexShrink: 1, marginHorizontal: EDGE, borderRadius: 16, overflow: 'hidden' },
  handle: { alignSelf: 'center', width: '40%', height: 5, borderRadius: 3, marginTop: 8 },
  scroll: { flexGrow: 0 },
});
