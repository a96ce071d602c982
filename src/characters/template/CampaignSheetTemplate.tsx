import isEqual from 'lodash/isEqual';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import emptySheet from '../../../common/assets/images/empty/sheet.png';
import { logEvent } from '../../core/analytics';
import { callableSheetTemplateUpdate } from '../../core/callables';
import { useNavigation } from '../../core/navigation';
import type { SheetTemplateItem } from '../../core/records';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import { getDnD5eTemplate } from '../../messaging/sheets/exampleTemplate';
import { DataHandlerView } from '../../ui/data-handler';
import { useLatest } from '../../ui/form/fieldHooks';
import { Button, Form, Screen, ScrollView, View } from '../../ui/kit';
import { AddSection, SheetTemplateEmptyFooter } from './AddSection';
import { getSections } from './items';
import { Section } from './Section';
import { SortableList } from './SortableList';
import { handleSaveError } from './saveError';
import { useSheetTemplateHeader } from './useSheetTemplateHeader';
import type { Scroller } from './useSorting';
import { changeItems, changeWithLoss, followStored, takeBack, useWorkingCopy } from './workingCopy';

const NONE: SheetTemplateItem[] = [];

/** What every character's sheet of a campaign is built from. */
export function CampaignSheetTemplate({ route: { params } }: ScreenProps<'CAMPAIGN_SHEET_TEMPLATE'>) {
  const [{ campaignId, readOnly }] = useState(params);
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [template, meta] = useSheetTemplate(campaignId);
  const mayEdit = useCampaignPermissions(campaignId)[ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE];
  const isEditable = mayEdit && !readOnly;
  const stored = template?.sheetTemplate ?? NONE;

  const [copy, setCopy, clearCopy] = useWorkingCopy(campaignId);
  useLayoutEffect(() => {
    if (!readOnly) setCopy(held => followStored(held, stored));
  }, [readOnly, setCopy, stored]);
  useEffect(() => (readOnly ? undefined : clearCopy), [readOnly, clearCopy]);
  const items = readOnly ? stored : copy.items;
  const latest = useLatest(items);

  const [saving, setSaving] = useState(false);
  const [isSorting, setSorting] = useState(false);
  const scroller = useRef<Scroller>({ view: null, offset: 0 });

  const addSection = () =>
    navigation.push('CAMPAIGN_SHEET_TEMPLATE_SECTION', { campaignId, order: items.length, size: 0 });
  const loadExample = () => {
    setCopy(held => changeWithLoss(held, getDnD5eTemplate(t('shared:sheetTemplate.exampleSheetDnd5e'))));
    logEvent('SHEET_TEMPLATE_DND_EXAMPLE');
  };
  const actions = {
    onEditSection: (order: number, size: number) =>
      navigation.push('CAMPAIGN_SHEET_TEMPLATE_SECTION', { campaignId, order, size }),
    onEditProperty: (order: number) =>
      navigation.push('CAMPAIGN_SHEET_TEMPLATE_PROPERTY', { campaignId, order }),
    onAddProperty: (order: number, sectionName: string) =>
      navigation.push('CAMPAIGN_SHEET_TEMPLATE_PROPERTY', {
        campaignId,
        order,
        newProperty: true,
        sectionName,
      }),
  };

  const save = async (release: () => void, leave: () => void = navigation.goBack) => {
    if (saving) return;
    setSaving(true);
    if (!stored.length) logEvent('SHEET_TEMPLATE_CREATED');
    else logEvent(items.length ? 'SHEET_TEMPLATE_UPDATED' : 'SHEET_TEMPLATE_RESET');
    try {
      await callableSheetTemplateUpdate({ campaignId, sheetTemplate: items as SheetTemplateItem[] });
    } catch (error) {
      handleSaveError(items, error);
      return;
    } finally {
      setSaving(false);
    }
    Toast.success(t('client:sheetTemplate.saved'));
    // Who went on editing has more to save.
    if (latest.current !== items) return;
    release();
    leave();
  };
  useSheetTemplateHeader({
    save,
    saving,
    hasChanges: isEditable && !isEqual(items, stored),
    isHidden: !isEditable,
    options: [
      { title: t('client:sheetTemplate.newSection'), icon: 'folder-add-outline', onPress: addSection },
      {
        title: t('client:sheetTemplate.useDnDExample'),
        icon: 'wizard-hat',
        pack: 'MaterialCommunityIcons',
        onPress: loadExample,
      },
      {
        title: t('client:sheetTemplate.reset'),
        icon: 'trash-2-outline',
        isDanger: true,
        onPress: () => setCopy(held => changeWithLoss(held, [])),
      },
    ],
  });

  return (
    <Screen level="2">
      {isEditable && copy.losses.length > 0 && (
        <View align="center" style={layout.undo}>
          <Button size="small" appearance="ghost" icon="undo-outline" onPress={() => setCopy(takeBack)}>
            {t('client:sheetTemplate.undo')}
          </Button>
        </View>
      )}
      <DataHandlerView
        data={meta.loading && !template ? undefined : items}
        meta={meta}
        refetch={isEditable ? addSection : undefined}
        customProps={{
          emptyTitle: t('client:sheetTemplate.emptyTitle'),
          emptyText: t('client:sheetTemplate.emptyText'),
          emptyDrawing: emptySheet,
          retryButtonText: t('client:sheetTemplate.newSection'),
        }}
      >
        <ScrollView
          flex
          ref={view => {
            scroller.current.view = view;
          }}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            scroller.current.offset = nativeEvent.contentOffset.y;
          }}
          contentContainerStyle={layout.content}
        >
          {isEditable && (
            <View level="1" style={layout.sort}>
              <Form.Switch
                value={isSorting}
                onChange={isOn => {
                  setSorting(isOn);
                  if (!isOn) logEvent('SHEET_TEMPLATE_SORTED');
                }}
                label={t('client:sheetTemplate.sort.label')}
                subtitle={t('client:sheetTemplate.sort.subtitle')}
              />
            </View>
          )}
          {isSorting ? (
            <SortableList
              items={items}
              onSorted={sorted => setCopy(held => changeItems(held, sorted))}
              scroller={scroller}
            />
          ) : (
            getSections(items).map(section => (
              <Section
                key={section.section?.id ?? 'none'}
                {...section}
                actions={isEditable ? actions : undefined}
              />
            ))
          )}
          {isEditable && !isSorting && <AddSection onPress={addSection} />}
        </ScrollView>
      </DataHandlerView>
      {isEditable && !items.length && !meta.loading && <SheetTemplateEmptyFooter onApply={loadExample} />}
    </Screen>
  );
}

const layout = StyleSheet.create({
  undo: { paddingTop: 8 },
  content: { padding: 12, gap: 12 },
  sort: { borderRadius: 12, paddingHorizontal: 15, paddingVertical: 4 },
});
