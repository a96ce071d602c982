/*
 * Lets the user choose a day or a time in a dialog and reports it only on confirmation.
 * `PickerContent` keeps the choice as a draft: the calendar or the two time columns write to it,
 * and the confirm button hands it to `onConfirm`. Dismissing the modal and pressing cancel both
 * call `onCancel`. The dialog does not close itself; the owner has to turn `isVisible` off in both
 * callbacks.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useTranslation } from '../../../i18n';
import dates from '../../../i18n/dates';
import { Button } from '../../kit/Button';
import { Entries, MenuItem } from '../../kit/Menu';
import { Text } from '../../kit/Text';
import { View } from '../../kit/View';
import { ANIMATIONS } from '../../modal/animations';
import { RawModal } from '../../modal/RawModal';
import { Calendar, type CalendarProps } from './Calendar';

export interface PickerTexts {
  headerTextIOS?: string;
  confirmTextIOS?: string;
  cancelTextIOS?: string;
}

interface Props extends PickerTexts, Omit<CalendarProps, 'date' | 'onSelect' | 'autoFocus' | 'style'> {
  isVisible: boolean;
  mode?: 'date' | 'time';
  date?: Date;
  onConfirm: (date: Date) => void;
  onCancel: () => void;
}

/** A day or a time to choose and then to confirm. */
export function PickerModal({ isVisible, onCancel, headerTextIOS, ...rest }: Props) {
  return (
    <RawModal
      isVisible={isVisible}
      animation={ANIMATIONS.FADE}
      accessibilityLabel={headerTextIOS}
      onDismiss={onCancel}
    >
      <PickerContent {...rest} headerTextIOS={headerTextIOS} onCancel={onCancel} />
    </RawModal>
  );
}

function PickerContent({
  mode = 'date',
  date,
  headerTextIOS,
  confirmTextIOS,
  cancelTextIOS,
  onConfirm,
  onCancel,
  ...calendar
}: Omit<Props, 'isVisible'>) {
  const { t } = useTranslation();
  // Read once, when the content mounts; a later `date` does not reach an open draft. Without a
  // date it starts at the present moment, which is also what an untouched confirmation reports.
  const [chosen, setChosen] = useState(() => date ?? new Date());
  return (
    <View level="1" align="center" p={12} style={layout.panel}>
      {!!headerTextIOS && (
        <Text category="label" mb={8}>
          {headerTextIOS}
        </Text>
      )}
      {mode === 'date' ? (
        <Calendar {...calendar} date={chosen} onSelect={setChosen} autoFocus />
      ) : (
        <View row justify="center" style={layout.columns}>
          <TimeColumn unit="hour" count={24} time={chosen} onChange={setChosen} />
          <TimeColumn unit="minute" count={60} time={chosen} onChange={setChosen} />
        </View>
      )}
      <View row justify="space-evenly" mt={8} style={layout.buttons}>
        <Button appearance="ghost" status="basic" onPress={onCancel}>
          {cancelTextIOS || t('shared:common.cancel')}
        </Button>
        <Button appearance="ghost" status="info" onPress={() => onConfirm(chosen)}>
          {confirmTextIOS || t('shared:common.ok')}
        </Button>
      </View>
    </View>
  );
}

/**
 * The opening offset and the column height both count in this unit, so it has to match the real
 * height of an entry.
 */
const ROW = 44;
/**
 * At opening two rows stand above the chosen one: hour 19 scrolls to (19 - 2) * 44 = 748, while
 * hour 1 is held at 0.
 */
const SHOWN_ROWS = 5;

interface ColumnProps {
  unit: 'hour' | 'minute';
  /**
   * The row index is itself the value, so the rows run from 0 to one less than this.
   */
  count: number;
  time: Date;
  onChange: (time: Date) => void;
}

/**
 * Both columns change the same draft, and `set` replaces one unit, so an hour picked first
 * survives the minute picked after it, as do the day and the seconds.
 */
function TimeColumn({ unit, count, time, onChange }: ColumnProps) {
  const now = dates(time);
  const chosen = now.get(unit);
  // Where it opens; later it stays where the finger has left it.
  const [start] = useState({ x: 0, y: Math.max(0, chosen - Math.floor(SHOWN_ROWS / 2)) * ROW });
  return (
    <ScrollView contentOffset={start} showsVerticalScrollIndicator={false} style={layout.column}>
      <Entries
        role="option"
        isSelected={row => row === chosen}
        style={layout.entries}
        onPick={({ row }) => onChange(now.set(unit, row).toDate())}
      >
        {Array.from({ length: count }, (_, value) => (
          <MenuItem key={value} title={<Text textAlign="center">{String(value).padStart(2, '0')}</Text>} />
        ))}
      </Entries>
    </ScrollView>
  );
}

/**
 * `flexGrow: 0` stops the scroll view from growing beyond the fixed height of five rows.
 */
const layout = StyleSheet.create({
  panel: { alignSelf: 'center', width: 356, maxWidth: '100%', borderRadius: 10 },
  columns: { gap: 8 },
  entries: { minWidth: 96 },
  column: { flexGrow: 0, height: ROW * SHOWN_ROWS },
  buttons: { alignSelf: 'stretch' },
});
