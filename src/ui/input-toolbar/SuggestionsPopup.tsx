import { Fragment, useEffect, useRef, useState } from 'react';
import {
  type LayoutRectangle,
  type ScrollView as PlatformScrollView,
  type ScrollViewProps,
  StyleSheet,
  type ViewProps,
} from 'react-native';
import { isAndroid, isWeb } from '../../core/env';
import { listToSection } from '../../core/helpers';
import { CHAT_WIDTH } from '../../core/layout';
import type { SuggestionEntry } from '../../messaging/suggestions/types';
import { keepFocus } from '../keepFocus';
import { Aloud, AnimatedView, ScrollView, Text, useTheme, View } from '../kit';
import { getFloatingSurface } from '../kit/Popover';
import { useClosedAfterDelay } from '../theme/motion';
import { getSpokenSuggestion, SuggestionItem } from './SuggestionItem';

const HIGHEST = isWeb ? 350 : 250;
/** Less than a row and its title would be no list. */
const LOWEST = 80;

interface Props {
  isVisible: boolean;
  suggestions: readonly SuggestionEntry[];
  selectedSuggestion?: SuggestionEntry;
  /** Which key takes the selected one; it is marked only for Enter, which else sends the text. */
  takenBy?: 'Enter' | 'Tab';
  onSelect: (entry: SuggestionEntry) => void;
  maxHeight?: number;
}

/** Brings the selected row to the middle when a part of it is out of sight. */
const useSelectedInSight = (selected?: string) => {
  const ref = useRef<PlatformScrollView>(null);
  const rows = useRef(new Map<string, LayoutRectangle>());
  const seen = useRef({ top: 0, height: 0 });
  useEffect(() => {
    const row = selected && rows.current.get(selected);
    const { top, height } = seen.current;
    if (!row || (row.y >= top && row.y + row.height <= top + height)) return;
    ref.current?.scrollTo({ y: row.y + (row.height - height) / 2, animated: false });
  }, [selected]);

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
  const getRow = (key: string): Pick<ViewProps, 'onLayout'> => ({
    onLayout: ({ nativeEvent }) => void rows.current.set(key, nativeEvent.layout),
  });
  return { list, getRow };
};

/** The completions of what is being written, above the toolbar. It stays for its way out with the last rows. */
export function SuggestionsPopup({
  isVisible,
  suggestions,
  selectedSuggestion,
  takenBy,
  onSelect,
  maxHeight = HIGHEST,
}: Props) {
  const theme = useTheme();
  const isClosed = useClosedAfterDelay(isVisible);
  const [shown, setShown] = useState(suggestions);
  if (isVisible && shown !== suggestions) setShown(suggestions);
  const inSight = useSelectedInSight(selectedSuggestion?.key);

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
        {listToSection([...shown], 'type').map(({ title, data }) => (
          <Fragment key={title}>
            <View level="3" style={layout.title}>
              <Text category="c2" appearance="hint" style={layout.capitals}>
                {data[0]?.typeLabel}
              </Text>
            </View>
            {data.map(entry => {
              const key = entry.key === selectedSuggestion?.key ? takenBy : undefined;
              return (
                <View key={entry.key} {...inSight.getRow(entry.key)}>
                  <SuggestionItem
                    entry={entry}
                    isSelected={key === 'Enter'}
                    isForTab={key === 'Tab'}
                    onPress={() => onSelect(entry)}
                  />
                </View>
              );
            })}
          </Fragment>
        ))}
      </ScrollView>
    </AnimatedView>
  );
  return (
    <View style={layout.column}>
      <Aloud>
        {isVisible && selectedSuggestion && (
          <Text>{(takenBy === 'Tab' ? 'Tab: ' : '') + getSpokenSuggestion(selectedSuggestion)}</Text>
        )}
      </Aloud>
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
