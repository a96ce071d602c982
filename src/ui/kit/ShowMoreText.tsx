import { type ComponentProps, memo, type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { TextAlign } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { Text } from './Text';
import { TouchableOpacity } from './Touchable';
import { useCutText } from './useCutText';
import { View } from './View';

export interface ShowMoreTextHandle {
  /** Does nothing while the text fits. */
  toggle: () => void;
}

interface ShowMoreTextProps extends Omit<ComponentProps<typeof Text>, 'ref'> {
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
  const { isCut, shown, ruler } = useCutText(text, numberOfLines, isExpanded);
  const needsToggle = isCut || isExpanded;
  const label = t(`client:components.showMore.${isExpanded ? 'less' : 'more'}`);
  const toggle = () => {
    if (needsToggle) setExpanded(!isExpanded);
  };
  useImperativeHandle(ref, () => ({ toggle }));

  return (
    <View flex={flex} style={containerStyle}>
      <Text {...text} {...shown} numberOfLines={isExpanded ? expandedNumberOfLines : numberOfLines} />
      {ruler}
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
  toggle: { paddingHorizontal: 10, paddingVertical: 3 },
});
