import { memo, useRef, useState } from 'react';
import { type GestureResponderEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '../../../i18n';
import { Text, type TextCategory } from '../../kit/Text';
import { useTheme } from '../../theme/ThemeProvider';
import { Label } from '../FieldParts';
import { ChoiceField, type ChoiceFieldProps } from './ChoiceField';

interface SingleSliderProps extends ChoiceFieldProps<number> {
  min: number;
  max: number;
  /** Marks each whole number on the track. */
  snapped?: boolean;
  /** The minimum stands for no choice. */
  minIsUnset?: boolean;
  valueLabelCategory?: TextCategory;
  containerStyle?: StyleProp<ViewStyle>;
  labelContainerStyle?: StyleProp<ViewStyle>;
  /** When a drag begins and ends, so that a screen can hold its scrolling meanwhile. */
  onValuesChangeStart?: () => void;
  onValuesChangeFinish?: () => void;
}

const THUMB = 24;
const KEYS: Record<string, (value: number, min: number, max: number) => number> = {
  ArrowRight: value => value + 1,
  ArrowUp: value => value + 1,
  ArrowLeft: value => value - 1,
  ArrowDown: value => value - 1,
  Home: (_, min) => min,
  End: (_, __, max) => max,
};

/** A whole number between two ends. */
export const SingleSlider = memo(function SingleSlider({
  value,
  onChange,
  min,
  max,
  snapped,
  minIsUnset,
  label,
  subtitle,
  required,
  labelCategory,
  valueLabelCategory = 's1',
  containerStyle,
  labelContainerStyle,
  onValuesChangeStart,
  onValuesChangeFinish,
  disabled,
  error,
  style,
  ref,
}: SingleSliderProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  const [width, setWidth] = useState(0);
  const grasp = useRef({ x: 0, pageX: 0 });

  const bound = (number: number) => Math.min(max, Math.max(min, Math.round(number)));
  const current = bound(value ?? min);
  const share = max > min ? (current - min) / (max - min) : 0;
  const text = minIsUnset && current === min ? t('shared:common.notSpecified') : String(current);
  const color = disabled ? theme.textDisabledColor : theme.textPrimaryColor;

  return (
    <ChoiceField ref={ref} error={error} style={[containerStyle, style]}>
      {(pick, ownSpoken) => {
        const set = (number: number) => {
          if (bound(number) !== current) pick(onChange)(bound(number));
        };
        const follow = (x: number) =>
          width > THUMB && set(min + ((x - THUMB / 2) / (width - THUMB)) * (max - min));
        const spoken: object = {
          ...ownSpoken,
          'aria-valuemin': min,
          'aria-valuemax': max,
          'aria-valuenow': current,
          'aria-valuetext': text,
          onKeyDown: (event: KeyboardEvent) => {
            const step = KEYS[event.key];
            if (!step || disabled) return;
            event.preventDefault();
            set(step(current, min, max));
          },
        };
        return (
          <>
            <View style={[layout.labels, labelContainerStyle]}>
              <Label label={label} subtitle={subtitle} required={required} category={labelCategory} inline />
              <Text category={valueLabelCategory} color={color} style={layout.value}>
                {text}
              </Text>
            </View>
            <View
              role="slider"
              accessibilityLabel={typeof label === 'string' ? label : undefined}
              aria-disabled={disabled}
              tabIndex={disabled ? -1 : 0}
              accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
              onAccessibilityAction={({ nativeEvent }) =>
                set(current + (nativeEvent.actionName === 'increment' ? 1 : -1))
              }
              {...spoken}
              onLayout={event => setWidth(event.nativeEvent.layout.width)}
              onStartShouldSetResponder={() => !disabled}
              onResponderTerminationRequest={() => false}
              onResponderGrant={({ nativeEvent }: GestureResponderEvent) => {
                grasp.current = { x: nativeEvent.locationX, pageX: nativeEvent.pageX };
                onValuesChangeStart?.();
                follow(nativeEvent.locationX);
              }}
              onResponderMove={({ nativeEvent }: GestureResponderEvent) =>
                follow(grasp.current.x + nativeEvent.pageX - grasp.current.pageX)
              }
              onResponderRelease={() => onValuesChangeFinish?.()}
              onResponderTerminate={() => onValuesChangeFinish?.()}
              style={layout.touchArea}
            >
              <View style={layout.rail}>
                <View style={[layout.track, { backgroundColor: theme.colorBasicTransparent400 }]} />
                <View style={[layout.track, { right: `${100 - share * 100}%`, backgroundColor: color }]} />
                {snapped &&
                  Array.from({ length: max - min + 1 }, (_, i) => (
                    <View
                      key={i + min}
                      style={[
                        layout.tick,
                        {
                          left: `${(i / (max - min || 1)) * 100}%`,
                          backgroundColor: i + min <= current ? color : theme.textHintColor,
                        },
                      ]}
                    />
                  ))}
                <View style={[layout.thumb, { left: `${share * 100}%`, backgroundColor: color }]} />
              </View>
            </View>
          </>
        );
      }}
    </ChoiceField>
  );
});
SingleSlider.displayName = 'SingleSlider';

const layout = StyleSheet.create({
  labels: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  value: { fontVariant: ['tabular-nums'] },
  touchArea: {
    height: 44,
    // For the focus ring, below the label's last line.
    marginTop: 4,
    justifyContent: 'center',
    paddingHorizontal: THUMB / 2,
    borderRadius: 10,
  },
  // The touch area measures positions: what lies in it must not become their origin.
  rail: { height: THUMB, justifyContent: 'center', pointerEvents: 'none' },
  track: { position: 'absolute', left: 0, right: 0, height: 4, borderRadius: 2 },
  tick: { position: 'absolute', width: 8, height: 8, marginLeft: -4, borderRadius: 4 },
  thumb: {
    position: 'absolute',
    width: THUMB,
    height: THUMB,
    marginLeft: -THUMB / 2,
    borderRadius: THUMB / 2,
  },
});
