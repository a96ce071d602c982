import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Text, useTheme, View } from '../kit';

interface GroupLabelProps {
  label: string;
  accessoryLeft?: ReactNode;
  accessoryRight?: ReactNode;
}

function GroupLabel({ label, accessoryLeft, accessoryRight }: GroupLabelProps) {
  const theme = useTheme();
  return (
    <View row align="center" style={layout.head}>
      {accessoryLeft}
      <View style={[layout.label, { backgroundColor: theme.colorBasic800 }]}>
        {/* The group has the same name. */}
        <Text aria-hidden category="c2" color={theme.colorBasic100}>
          {label}
        </Text>
      </View>
      {accessoryRight}
    </View>
  );
}

interface Props extends Omit<GroupLabelProps, 'label'> {
  groupName: string;
  /** It may be wider than the screen: its name stands where it begins. */
  isLong?: boolean;
  children: ReactNode;
}

/** Voices of one kind under their name. */
export const ToolkitGroup = ({ groupName, isLong, children, ...accessories }: Props) => (
  <View role="group" aria-label={groupName} align={isLong ? 'flex-start' : 'center'} style={layout.group}>
    <GroupLabel label={groupName} {...accessories} />
    <View row>{children}</View>
  </View>
);

const layout = StyleSheet.create({
  group: { gap: 8 },
  head: { gap: 6, height: 24 },
  label: { paddingHorizontal: 10, paddingVertical: 2, borderRadius: 10 },
});
