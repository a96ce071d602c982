import { memo, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { Character, SheetTemplateItem } from '../../core/records';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import { LoadingPanel } from '../../ui/data-handler/LoadingPanel';
import { CompactEmptyView, View } from '../../ui/kit';
import { AnimatedSectionList, type StickyPageProps } from '../screen/stickyPages';
import { RowRule, surface } from '../surface';
import { CharacterSheetField } from './CharacterSheetField';
import { SheetSection } from './SheetSection';
import { type SheetGroup, type SheetRow, useSheetSections } from './useSheetSections';
import { useUnchangedProperties } from './useUnchangedProperties';

const { VIEW_HIDDEN, EDIT, EDIT_LOCKED } = ACTIONS.CHARACTER_FIELDS;
const NONE: SheetTemplateItem[] = [];

const useCollapsed = () => {
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set());
  const [toggle] = useState(
    () => (id: string) =>
      setCollapsed(held => {
        const next = new Set(held);
        if (!next.delete(id)) next.add(id);
        return next;
      }),
  );
  return [collapsed, toggle] as const;
};

interface Props {
  character: Character;
  campaignId: string;
  page: StickyPageProps;
}

/** A character's values, section by section, as its campaign's template orders them. */
export const CharacterSheet = memo(function CharacterSheet({ character, campaignId, page }: Props) {
  const { t } = useTranslation();
  const { key: characterId, color } = character;
  const [template, { loading }] = useSheetTemplate(campaignId);
  const rights = useCampaignPermissions(campaignId, characterId);
  const sheet = useUnchangedProperties(character.sheet);
  const [collapsed, toggle] = useCollapsed();
  const groups = useSheetSections(template?.sheetTemplate ?? NONE, collapsed, {
    canEdit: rights[EDIT],
    canEditLocked: rights[EDIT_LOCKED],
    canViewHidden: rights[VIEW_HIDDEN],
  });
  const withArrows = useMemo(
    () =>
      new Set(groups.filter(({ data }) => data.some(row => row.canEdit)).map(({ section }) => section.id)),
    [groups],
  );

  const drawRow = ({ item: { item, canEdit }, section: { section, data } }: RowInfo) => {
    const isLast = data.at(-1)?.item === item;
    return (
      <View level="1" style={isLast && surface.bottom}>
        {data[0]?.item !== item && <RowRule />}
        <CharacterSheetField
          item={item}
          entry={sheet?.[item.id]}
          characterColor={color}
          campaignId={campaignId}
          characterId={characterId}
          canEdit={canEdit}
          keepsArrow={withArrows.has(section.id)}
        />
      </View>
    );
  };
  return (
    <AnimatedSectionList<SheetRow, SheetGroup>
      {...page}
      sections={groups}
      extraData={sheet}
      keyExtractor={({ item }) => item.id}
      stickySectionHeadersEnabled={false}
      renderSectionHeader={({ section: { section, data } }) => (
        <SheetSection
          section={section}
          characterColor={color}
          collapsed={collapsed.has(section.id)}
          isAlone={data.length === 0}
          onToggle={toggle}
        />
      )}
      renderItem={drawRow}
      renderSectionFooter={() => <View style={layout.gap} />}
      ListEmptyComponent={
        loading ? (
          <LoadingPanel />
        ) : (
          <View level="1" style={surface.whole}>
            <CompactEmptyView icon="file-text-outline" text={t('client:character.details.emptyText')} />
          </View>
        )
      }
    />
  );
});
CharacterSheet.displayName = 'CharacterSheet';

interface RowInfo {
  item: SheetRow;
  section: SheetGroup;
}

const layout = StyleSheet.create({ gap: { height: 12 } });
