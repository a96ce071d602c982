/*
 * Draws a character's sheet as a list of sections that can be folded. The template's items, the
 * folded ids and the user's rights become groups of rows, and each row then finds its value in the
 * sheet by the id of its item. The folded ids live in this component, while the sheet comes from
 * outside. With no groups at all, the list shows a loading panel or the empty sheet instead.
 */
import { memo, useCallback, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Sheet, SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { LoadingPanel } from '../../ui/data-handler/LoadingPanel';
import { RowWalk, View } from '../../ui/kit';
import { AnimatedSectionList, type StickyPageProps } from '../screen/stickyPages';
import { CharacterSheetField } from './CharacterSheetField';
import { EmptySheet } from './EmptySheet';
import { SheetSection } from './SheetSection';
import { type SheetGroup, type SheetRights, type SheetRow, useSheetSections } from './useSheetSections';

/**
 * Holds the ids of the folded sections. The set starts empty, so that a sheet opens with its
 * sections unfolded.
 */
const useCollapsed = () => {
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());
  // Made once by the state's initializer, so `toggle` stays the same function and gives the
  // memoized section heads no cause to draw again.
  const [toggle] = useState(
    () => (id: string) =>
      setCollapsed(held => {
        // A copy, because React and the memoized groups compare the set by identity and would miss
        // a change within it.
        const next = new Set(held);
        // `delete` returns false for an id that was not there. From {a}, toggling a gives {} and
        // toggling b gives {a, b}.
        if (!next.delete(id)) next.add(id);
        return next;
      }),
  );
  return [collapsed, toggle] as const;
};

interface Props extends SheetRights {
  items: readonly SheetTemplateItem[];
  isLoading: boolean;
  sheet?: Sheet | null;
  characterColor?: unknown;
  campaignId: string;
  characterId: string;
  page: StickyPageProps;
}

interface RowInfo {
  item: SheetRow;
  section: SheetGroup;
}

/** Drawn again only when something in it has changed: a character is delivered anew for much else. */
export const SheetList = memo(function SheetList({
  items,
  isLoading,
  sheet,
  characterColor,
  campaignId,
  characterId,
  page,
  ...rights
}: Props) {
  const { t } = useTranslation();
  const [collapsed, toggle] = useCollapsed();
  // `rights` is a new object on each render, which does no harm as the hook compares its three
  // flags.
  const groups = useSheetSections(items, collapsed, rights);
  // Sections with at least one row the user can edit. A folded section has no rows and is left
  // out, but then it has none to draw either.
  const withArrows = useMemo(
    () =>
      new Set(groups.filter(({ data }) => data.some(row => row.canEdit)).map(({ section }) => section.id)),
    [groups],
  );
  // Changes along with the sheet, so that rows are given their new entries. The ends are found by
  // comparing item objects, and a lone row is both first and last.
  const drawRow = useCallback(
    ({ item: { item, ...edits }, section: { section, data } }: RowInfo) => (
      <CharacterSheetField
        item={item}
        entry={sheet?.[item.id]}
        characterColor={characterColor}
        campaignId={campaignId}
        characterId={characterId}
        {...edits}
        keepsArrow={withArrows.has(section.id)}
        isFirst={data[0]?.item === item}
        isLast={data.at(-1)?.item === item}
      />
    ),
    [sheet, characterColor, campaignId, characterId, withArrows],
  );
  return (
    <RowWalk isForm name={t('client:titles.sheet')}>
      <AnimatedSectionList<SheetRow, SheetGroup>
        {...page}
        sections={groups}
        extraData={sheet}
        keyExtractor={({ item }) => item.id}
        stickySectionHeadersEnabled={false}
        renderSectionHeader={({ section: { section, data } }) => (
          <SheetSection
            section={section}
            characterColor={characterColor}
            collapsed={collapsed.has(section.id)}
            isAlone={data.length === 0}
            onToggle={toggle}
          />
        )}
        renderItem={drawRow}
        renderSectionFooter={() => <View style={layout.gap} />}
        ListEmptyComponent={isLoading ? <LoadingPanel /> : <EmptySheet campaignId={campaignId} />}
      />
    </RowWalk>
  );
});
SheetList.displayName = 'SheetList';

const layout = StyleSheet.create({ gap: { height: 12 } });
