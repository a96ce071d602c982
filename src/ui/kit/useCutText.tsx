import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { type Text as PlatformText, StyleSheet } from 'react-native';
import { isWeb } from '../../core/env';
import { type KitTextProps, Text } from './Text';

/**
 * Whether a text is longer than the lines that it may have, and what measures it: `shown` goes to the text, and `ruler`
 * stands beside it.
 */
export const useCutText = (text: KitTextProps, numberOfLines: number, isExpanded: boolean) => {
  const [isCut, setCut] = useState(false);
  const element = useRef<PlatformText>(null);
  const measureInBrowser = () => {
    const node = element.current as HTMLElement | null;
    // Under another screen it has no size.
    if (!isWeb || !node?.clientHeight || isExpanded) return;
    setCut(node.scrollHeight > node.clientHeight || node.scrollWidth > node.clientWidth);
  };
  useLayoutEffect(measureInBrowser, [text.children, isExpanded, numberOfLines]);

  // Phones tell the lines only of a text that is not cut.
  const ruler: ReactNode = !isWeb && (
    <Text
      {...text}
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
      onTextLayout={({ nativeEvent }) => setCut(nativeEvent.lines.length > numberOfLines)}
      style={[text.style, layout.ruler]}
    />
  );
  return { isCut, shown: { ref: element, onLayout: measureInBrowser }, ruler };
};

const layout = StyleSheet.create({
  ruler: { position: 'absolute', left: 0, right: 0, opacity: 0, pointerEvents: 'none' },
});
