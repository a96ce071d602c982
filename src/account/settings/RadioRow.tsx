import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Radio, Text, View } from '../../ui/kit';
import { inLanguage } from '../../ui/kit/inLanguage';

interface Props {
  title: string;
  description?: string;
  /** Of the texts, when it is not the app's. */
  language?: string;
  checked: boolean;
  onChoose: () => void;
  /** false where arrow keys lead to it. */
  focusable?: boolean;
  /** Stands beside the touch area. */
  right?: ReactNode;
}

/** One of several, chosen by a press anywhere in the row. */
export const RadioRow = ({ title, description, language, checked, onChoose, focusable, right }: Props) => (
  <View row align="center" pr={right ? 10 : 0}>
    <Radio
      {...inLanguage(language)}
      checked={checked}
      onChange={onChoose}
      focusable={focusable}
      style={layout.row}
    >
      <View flex>
        <Text category="s1">{title}</Text>
        {!!description && (
          <Text category="c1" appearance="hint">
            {description}
          </Text>
        )}
      </View>
    </Radio>
    {right}
  </View>
);

const layout = StyleSheet.create({
  row: {
    flex: 1,
    minHeight: 48,
    paddingHorizontal: 15,
    paddingVertical: 6,
    borderRadius: 10,
    outlineOffset: -2,
  },
});
