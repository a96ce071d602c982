/*
 * Draws a pill with the name of the day where two neighbouring chat rows fall on different days.
 * The comparison is left to isSameDay and the wording to getDayLabel, so this component just
 * decides whether to show and in which colours.
 */
import { StyleSheet } from 'react-native';
import { checkIsDark } from '../../../core/layout/checkIsDark';
import { isSameDay } from '../../../messaging/senders/grouping';
import { Text, useTheme, View } from '../../../ui/kit';
import type { ChatRow } from '../types';
import { getDayLabel } from './dayLabel';

interface Props {
  currentMessage?: ChatRow;
  previousMessage?: ChatRow;
}

/** Over the first message of a day; nothing over the oldest row, whose day may have begun above it. */
export function ChatDay({ currentMessage, previousMessage }: Props) {
  const theme = useTheme();
  if (!currentMessage || !previousMessage || isSameDay(currentMessage, previousMessage)) return null;
  // The two shades trade places with the theme: 800 on 100 when it is light, 100 on 800 when it is
  // dark.
  const isLight = !checkIsDark(theme);
  return (
    <View style={[layout.day, { backgroundColor: isLight ? theme.colorInfo100 : theme.colorInfo800 }]}>
      <Text category="c2" color={isLight ? theme.colorInfo800 : theme.colorInfo100}>
        {getDayLabel(currentMessage.sTime)}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({
  day: { alignSelf: 'center', marginTop: 15, paddingHorizontal: 10, paddingVertical: 3, borderRadius: 11 },
});
