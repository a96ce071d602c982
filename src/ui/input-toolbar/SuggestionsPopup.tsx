import { Fragment, useEffect, useRef, useState } from 'react';
import {
  type ScrollView as PlatformScrollView,
  type View as PlatformView,
  type ScrollViewProps,
  StyleSheet,
} from 'react-native';
import { isAndroid, isWeb } from '../../core/env';
import { listToSection } from '../../core/helpers';
import { CHAT_WIDTH } from '../../core/layout';
import type { SuggestionEntry } from '../../messaging/suggestions/types';
import { afterPaint } from '../afterPaint';
import { keepFocus } from '../keepFocus';
import { Aloud, AnimatedView, ScrollView, Text, useTheme, View } from '../kit';
import { getFloatingSurface } from '../kit/Popover';
import { useClosedAfterDelay } from '../theme/motion';
import { useBackButton } from '../useBackButton';
import { SuggestionItem } from './SuggestionItem';

const HIGHEST = isWeb ? 350 : 250;
/** Less than a row and its title would be no list. */
const LOWEST = 80;

interface Props {
  isVisible: boolean;
  suggestions: readonly SuggestionEntry[];
  selectedSuggestion?: SuggestionEntry;
  /** What is told of it. */
  spoken?: string;
  /** Which key takes the selected one; it is marked only for Enter, which else sends the text. */
  takenBy?: 'Enter' | 'Tab';
  onSelect: (entry: SuggestionEntry) => void;
  onDismiss: () => void;
  maxHeight?: number;
}

/** Brings the selected row to the middle when a part of it is out of sight. */
const useSelectedInSight = (selected: string | undefined, suggestions: readonly SuggestionEntry[]) => {
  const ref = useRef<PlatformScrollView>(null);
  const content = useRef<PlatformView>(null);
  const row = useRef<PlatformView>(null);
  const seen = useRef({ top: 0, height: 0 });
  useEffect(() => {
    const reveal = () => {
      if (!content.current) return;
      row.current?.measureLayout(content.current, (_x, y, _width, rowHeight) => {
        const { top, height } = seen.current;
        if (y >= top && y + rowHeight <= top + height) return;
        ref.current?.scrollTo({ y: y + (rowHeight - height) / 2, animated: false });
      });
    };
    // With each letter the same row may stand elsewhere, in a list of another height.
    return afterPaint(reveal);
  }, [selected, suggestions]);

  const list: ScrollViewProps & { ref: typeof ref } = {
    ref,
    scrollEventThrottle: 16,
    onScroll: ({ nativeEvent }) => {
      seen.current.top = nativeEvent.contentOffset.y;
    },
    onLayout: ({ nativeEvent }) => {
      seen.current.height = nativeEvent.layout.height;
    },
  };
  return { list, content, row };
};

/** The completions of what is being written, above the toolbar. It stays for its way out with the last rows. */
export function SuggestionsPopup({
  isVisible,
  suggestions,
  selectedSuggestion,
  spoken,
  takenBy,
  onSelect,
  onDismiss,
  maxHeight = HIGHEST,
}: Props) {
  const theme = useTheme();
  useBackButton(isVisible, onDismiss);
  const isClosed = useClosedAfterDelay(isVisible);
  const [shown, setShown] = useState(suggestions);
  if (isVisible && shown !== suggestions) setShown(suggestions);
  const inSight = useSelectedInSight(selectedSuggestion?.key, shown);

  const list = (
    <AnimatedView
      {...keepFocus}
      animation={isVisible ? 'fadeInUp' : 'fadeOutDown'}
      style={[getFloatingSurface(theme), layout.popup, !isAndroid && layout.floating]}
    >
      <ScrollView
        {...inSight.list}
        keyboardShouldPersistTaps="always"
        style={{ maxHeight: Math.max(Math.min(maxHeight, HIGHEST), LOWEST) }}
      >
        <View ref={inSight.content}>
          {listToSection([...shown], 'type').map(({ title, data }) => (
            <Fragment key={title}>
              <View level="3" style={layout.title}>
                <Text category="c2" appearance="hint" style={layout.capitals}>
                  {data[0]?.typeLabel}
                </Text>
              </View>
              {data.map(entry => {
                const isSelected = entry.key === selectedSuggestion?.key;
                return (
                  <View key={entry.key} ref={isSelected ? inSight.row : undefined}>
                    <SuggestionItem
                      entry={entry}
                      isSelected={isSelected && takenBy === 'Enter'}
                      isForTab={isSelected && takenBy === 'Tab'}
                      onPress={() => onSelect(entry)}
                    />
                  </View>
                );
              })}
            </Fragment>
          ))}
        </View>
      </ScrollView>
    </AnimatedView>
  );
  return (
    <View style={layout.column}>
      <Aloud>{isVisible && !!spoken && <Text>{spoken}</Text>}</Aloud>
      {!isClosed && list}
    </View>
  );
}

const layout = StyleSheet.create({
  column: { width: '100%', maxWidth: CHAT_WIDTH, alignSelf: 'center' },
  popup: { marginHorizontal: 10, marginBottom: 5, borderWidth: 1, overflow: 'hidden' },
  // Android gives no touches to what stands outside its parent.
  floating: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  title: { paddingHorizontal: 15, paddingVertical: 5 },
  capitals: { letterSpacing: 0.5 },
});
