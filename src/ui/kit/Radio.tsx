import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Choice, type ChoiceProps } from './Choice';

export const Radio = memo(function Radio(props: ChoiceProps) {
  return (
    <Choice
      {...props}
      role="radio"
      drawMark={({ edge, ground }) => (
        <View style={[layout.ring, { borderColor: edge, backgroundColor: ground }]}>
          {props.checked && <View style={[layout.dot, { backgroundColor: edge }]} />}
        </View>
      )}
    />
  );
});
Radio.displayName = 'Radio';

const layout = StyleSheet.create({
  ring: {
    width: 22,
    height: 22,
    borderWidth: 2,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
