import { memo } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { isMotionReduced, useFlagAnimation } from '../theme/motion';
import { Choice, type ChoiceProps } from './Choice';

const WAY = 18;

export const Toggle = memo(function Toggle(props: ChoiceProps) {
  const { checked = false } = props;
  const way = useFlagAnimation(checked, isMotionReduced() ? 0 : undefined);
  const translateX = way.interpolate({ inputRange: [0, 1], outputRange: [0, WAY] });
  return (
    <Choice
      {...props}
      role="switch"
      drawMark={({ edge, ground, fill, sign }) => (
        <Animated.View
          style={[layout.track, { borderColor: edge, backgroundColor: checked ? fill : ground }]}
        >
          <Animated.View
            style={[layout.thumb, { backgroundColor: checked ? sign : edge, transform: [{ translateX }] }]}
          />
        </Animated.View>
      )}
    />
  );
});
Toggle.displayName = 'Toggle';

export const Switch = memo(function Switch(props: ChoiceProps) {
  return <Toggle {...props} />;
});
Switch.displayName = 'Switch';

const layout = StyleSheet.create({
  track: { width: 44, height: 26, borderWidth: 2, borderRadius: 13, padding: 3 },
  thumb: { width: 16, height: 16, borderRadius: 8 },
});
