import { memo } from 'react';
import { StyleSheet } from 'react-native';
import type { SheetTemplateItem } from '../../core/records';
import { Icon, ShowMoreText, Text, TouchableOpacity, View } from '../../ui/kit';
import { walkedRow } from '../../ui/kit/walkRows';
import { useCharacterInk } from '../characterInk';
import { surface } from '../surface';

interface Props {
  section: SheetTemplateItem;
  characterColor?: unknown;
  collapsed: boolean;
  /** No row follows. */
  isAlone: boolean;
  onToggle: (sectionId: string) => void;
}

/** A heading that holds a button: within one, nobody would hear of it. */
const HEADING: object = { role: 'heading', 'aria-level': 2 };

/** The head of a section, which folds its rows away. */
export const SheetSection = memo(function SheetSection({
  section: { id, label, description },
  characterColor,
  collapsed,
  isAlone,
  onToggle,
}: Props) {
  const { ink } = useCharacterInk(characterColor);
  const toggle = () => onToggle(id);
  return (
    <View {...walkedRow} level="1" style={[surface.top, isAlone && surface.bottom]}>
      <View {...HEADING}>
        <TouchableOpacity aria-expanded={!collapsed} onPress={toggle} style={layout.head}>
          <View row align="center" justify="space-between">
            <Text category="h4" color={ink} style={layout.title}>
              {label}
            </Text>
            <Icon name={collapsed ? 'chevron-right' : 'chevron-down'} fill={ink} />
          </View>
        </TouchableOpacity>
      </View>
      {!!description && (
        <ShowMoreText
          category="c1"
          appearance="hint"
          italic
          numberOfLines={2}
          align="left"
          containerStyle={layout.description}
          touchableStyle={layout.toggle}
          // The head says the same to keys and screen readers.
          cover={
            <TouchableOpacity
              aria-hidden
              focusable={false}
              onPress={toggle}
              style={StyleSheet.absoluteFill}
            />
          }
        >
          {description}
        </ShowMoreText>
      )}
    </View>
  );
});
SheetSection.displayName = 'SheetSection';

const layout = StyleSheet.create({
  head: { paddingHorizontal: 15, paddingTop: 12, paddingBottom: 6, borderRadius: 10, outlineOffset: -2 },
  // Else a long word pushes the arrow out of the card.
  title: { flexShrink: 1, minWidth: 0, letterSpacing: 0.4 },
  description: { marginHorizontal: 15, paddingBottom: 6 },
  toggle: { alignSelf: 'flex-start', paddingHorizontal: 0 },
});
