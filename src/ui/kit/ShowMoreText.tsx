import {
  type ComponentProps,
  memo,
  type ReactNode,
  type Ref,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { type Text as PlatformText, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { isWeb } from '../../core/env';
import type { TextAlign } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { Text } from './Text';
import { TouchableOpacity } from './Touchable';
import { View } from './View';

export interface ShowMoreTextHandle {
  /** Does nothing while the text fits. */
  toggle: () => void;
}

export interface ShowMoreTextProps extends Omit<ComponentProps<typeof Text>, 'ref'> {
  /** While collapsed. */
  numberOfLines?: number;
  /** While expanded; no limit when absent. */
  expandedNumberOfLines?: number;
  startsExpanded?: boolean;
  /** Of the toggle's label. */
  align?: TextAlign;
  /** In place of the toggle's label. */
  showMoreComponent?: ReactNode;
  touchableStyle?: StyleProp<ViewStyle>;
  /** A touch area over the text; the toggle stays above it. */
  cover?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  flex?: boolean | number;
  ref?: Ref<ShowMoreTextHandle>;
}

const TOUCH_MARGIN = { top: 4, bottom: 14 };

export const ShowMoreText = memo(function ShowMoreText({
  numberOfLines = 3,
  expandedNumberOfLines,
  startsExpanded = false,
  align = 'right',
  showMoreComponent,
  touchableStyle,
  cover,
  containerStyle,
  flex,
  ref,
  ...text
}: ShowMoreTextProps) {
  const { t } = useTranslation();
  const [isExpanded, setExpanded] = useState(startsExpanded);
  const [isCut, setCut] = useState(false);
  const needsToggle = isCut || isExpanded;
  const label = t(`client:components.showMore.${isExpanded ? 'less' : 'more'}`);
  const toggle = () => {
    if (needsToggle) setExpanded(!isExpanded);
  };
  useImperativeHandle(ref, () => ({ toggle }));

  const shown = useRef<PlatformText>(null);
  const measureInBrowser = () => {
    const element = shown.current as HTMLElement | null;
    if (!isWeb || !element || isExpanded) return;
    setCut(element.scrollHeight > element.clientHeight || element.scrollWidth > element.clientWidth);
  };
  useLayoutEffect(measureInBrowser, [text.children, isExpanded, numberOfLines]);

  return (
    <View flex={flex} style={containerStyle}>
      <Text
        {...text}
        ref={shown}
        onLayout={measureInBrowser}
        numberOfLines={isExpanded ? expandedNumberOfLines : numberOfLines}
      />
      {/* Phones tell the lines only of a text that is not cut. */}
      {!isWeb && (
        <Text
          {...text}
          accessibilityElementsHidden
          importantForAccessibility="no-hide-descendants"
          onTextLayout={({ nativeEvent }) => setCut(nativeEvent.lines.length > numberOfLines)}
          style={[text.style, layout.measure]}
        />
      )}
      {cover}
      {needsToggle && (
        <TouchableOpacity
          aria-expanded={isExpanded}
          accessibilityLabel={showMoreComponent ? label : undefined}
          hitSlop={TOUCH_MARGIN}
          onPress={toggle}
          style={[layout.toggle, touchableStyle]}
        >
          {showMoreComponent ?? (
            <Text status="info" category="s2" textAlign={align}>
              {label}
            </Text>
          )}
        </TouchableOpacity>
      )}
    </View>
  );
});
ShowMoreText.displayName = 'ShowMoreText';

const layout = StyleSheet.create({
  measure: { position: 'absolute', left: 0, right: 0, opacity: 0, pointerEvents: 'none' },
  toggle: { paddingHorizontal: 10, paddingVertical: 3 },
});
