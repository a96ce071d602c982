import isEqual from 'lodash/isEqual';
import { type ComponentRef, memo, useEffect, useRef, useState } from 'react';
import { Animated, type ImageSourcePropType, type View as PlatformView, StyleSheet } from 'react-native';
import { isMobile, isWeb } from '../../../core/env';
import { getShadow } from '../../../core/layout/fonts';
import { AnimatedView } from '../../kit/animation/AnimatedView';
import { Icon } from '../../kit/Icon';
import { Image } from '../../kit/Image';
import { Text } from '../../kit/Text';
import { TouchableOpacity } from '../../kit/Touchable';
import { View } from '../../kit/View';
import { isMotionReduced } from '../../theme/motion';
import { useTheme } from '../../theme/ThemeProvider';
import { useLatest } from '../fieldHooks';
import { ChoiceField, type ChoiceFieldProps } from './ChoiceField';

interface SwitchOption {
  value: unknown;
  /** Without one the segment is called by its description. */
  label?: string;
  icon?: string;
  iconImage?: ImageSourcePropType;
  /** Of the content while it is chosen. */
  color?: string;
  /** Stands under the switch while the option is chosen. */
  description?: string;
}

interface MultiSwitchProps extends ChoiceFieldProps<unknown> {
  options: readonly SwitchOption[];
}

const SLIDE = 300;
const FADE = 500;
const FADE_IN = { 0: { opacity: 0 }, 1: { opacity: 1 } };
const STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/**
 * Where the highlight is, in segments. It slides to what is pressed, before the owner has answered; whatever the answer,
 * it ends under the chosen segment.
 */
const useSlidingPlace = (index: number) => {
  const [place] = useState(() => new Animated.Value(index));
  const isSliding = useRef(false);
  const latestIndex = useLatest(index);
  useEffect(() => {
    if (!isSliding.current) place.setValue(index);
  }, [place, index]);
  const slideTo = (toValue: number) => {
    if (isMotionReduced()) return;
    isSliding.current = true;
    Animated.timing(place, { toValue, duration: SLIDE, useNativeDriver: isMobile }).start(({ finished }) => {
      if (!finished) return;
      isSliding.current = false;
      place.setValue(latestIndex.current);
    });
  };
  return [place, slideTo] as const;
};

/** Few choices side by side, one of which is always on. */
export const MultiSwitch = memo(function MultiSwitch({
  options,
  value,
  onChange,
  disabled,
  ...rest
}: MultiSwitchProps) {
  const theme = useTheme();
  const [width, setWidth] = useState(0);
  const index = options.findIndex(option => isEqual(option.value, value));
  const [place, slideTo] = useSlidingPlace(index);
  const segments = useRef<(ComponentRef<typeof PlatformView> | null)[]>([]);
  const description = options[index]?.description;
  const segment = width / options.length;

  return (
    <ChoiceField {...rest} role="radiogroup">
      {pick => {
        const choose = (next: number) => {
          slideTo(next);
          pick(onChange)(options[next]?.value);
        };
        const steer: object = {
          onKeyDown: (event: KeyboardEvent) => {
            const step = STEPS[event.key];
            if (!step || disabled) return;
            event.preventDefault();
            const next = (Math.max(index, 0) + step + options.length) % options.length;
            choose(next);
            segments.current[next]?.focus();
          },
        };
        return (
          <>
            <View level="3" style={[layout.track, { borderColor: theme.borderBasicColor4 }]}>
              <View
                row
                flex
                {...(isWeb && steer)}
                onLayout={event => setWidth(event.nativeEvent.layout.width)}
              >
                {index >= 0 && width > 0 && (
                  <Animated.View
                    style={[
                      layout.highlight,
                      getShadow(),
                      {
                        width: segment,
                        backgroundColor: theme.backgroundBasicColor1,
                        transform: [
                          {
                            translateX: place.interpolate({ inputRange: [0, 1], outputRange: [0, segment] }),
                          },
                        ],
                      },
                    ]}
                  />
                )}
                {options.map(({ label, icon, iconImage, color, description: name }, i) => {
                  const isChosen = i === index;
                  const ink = disabled
                    ? theme.textDisabledColor
                    : isChosen
                      ? (color ?? theme.textInfoColor)
                      : theme.textHintColor;
                  return (
                    <TouchableOpacity
                      key={i}
                      ref={node => {
                        segments.current[i] = node;
                      }}
                      role="radio"
                      aria-checked={isChosen}
                      accessibilityLabel={label ?? name}
                      {...({ tabIndex: !disabled && i === Math.max(index, 0) ? 0 : -1 } as object)}
                      disabled={disabled}
                      onPress={() => choose(i)}
                      style={layout.segment}
                    >
                      {!!icon && <Icon name={icon} size={20} fill={ink} />}
                      {!!iconImage && <Image source={iconImage} size={16} tintColor={ink} />}
                      {!!label && (
                        <Text
                          category="s2"
                          textAlign="center"
                          color={ink}
                          numberOfLines={2}
                          style={layout.label}
                        >
                          {label}
                        </Text>
                      )}
                    </TouchableOpacity>
                  );
                })}
              </View>
            </View>
            {!!description && (
              <AnimatedView key={index} animation={FADE_IN} duration={FADE}>
                <Text category="c1" appearance="hint" textAlign="center" mt={6}>
                  {description}
                </Text>
              </AnimatedView>
            )}
          </>
        );
      }}
    </ChoiceField>
  );
});
MultiSwitch.displayName = 'MultiSwitch';

const layout = StyleSheet.create({
  track: { minHeight: 46, padding: 3, borderRadius: 12, borderWidth: StyleSheet.hairlineWidth },
  highlight: { position: 'absolute', top: 0, bottom: 0, left: 0, borderRadius: 9 },
  segment: {
    flex: 1,
    flexDirection: 'row',
    gap: 8,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
  },
  label: { flexShrink: 1, lineHeight: 18 },
});
