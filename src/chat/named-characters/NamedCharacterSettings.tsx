import { useState } from 'react';
import { StyleSheet } from 'react-native';
import charactersDrawing from '../../../common/assets/images/empty/characters.png';
import { useHeaderTitleOptions } from '../../app/navigation';
import { catchUnknownError } from '../../core/errors';
import type { ScreenProps } from '../../core/routes';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getNPCName } from '../../messaging/senders/codes';
import { NPC } from '../../ui/avatar';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, ListItem, RowGroup, ScrollView, View } from '../../ui/kit';
import { confirm } from '../../ui/modal';
import { LimitHint } from './LimitHint';
import { deleteAllNamedChars, deleteNamedCharacter, MAX_NAMES } from './names';

/** The names that the user can speak as in a campaign. */
export function NamedCharacterSettings({ route }: ScreenProps<'NAMED_CHARACTERS_SETTINGS'>) {
  const { t } = useTranslation();
  const [{ campaignId }] = useState(route.params);
  const [record, meta] = useUserCampaign(campaignId);
  const codes = record?.lastNPCs ?? [];
  useHeaderTitleOptions(t('client:campaign.namedCharacters.namedCharacters'), `${codes.length}/${MAX_NAMES}`);

  const askToDeleteAll = () =>
    confirm({
      title: t('client:campaign.namedCharacters.deleteAllTitle'),
      message: t('client:campaign.namedCharacters.deleteAllMessage'),
      confirmText: t('shared:common.delete'),
      destructive: true,
      onConfirm: () =>
        void deleteAllNamedChars(campaignId).catch(
          catchUnknownError('NamedCharacterSettings deleteAllNamedChars'),
        ),
    });

  return (
    <View level="2" style={layout.popup}>
      <DataHandlerView
        data={codes}
        meta={meta}
        alwaysShowLoading
        customProps={{
          emptyDrawing: charactersDrawing,
          emptyTitle: t('client:campaign.namedCharacters.emptyTitle'),
          emptyText: t('client:campaign.namedCharacters.emptyText'),
        }}
      >
        <ScrollView contentContainerStyle={layout.page}>
          <RowGroup inset={67}>
            {codes.map(code => (
              <ListItem
                key={code}
                left={<NPC name={code} />}
                title={getNPCName(code)}
                middleContainerStyle={layout.name}
                action={
                  <Button
                    size="small"
                    appearance="ghost"
                    status="danger"
                    icon="trash-2-outline"
                    accessibilityLabel={`${t('shared:common.delete')} ${getNPCName(code)}`}
                    onPress={() =>
                      void deleteNamedCharacter(campaignId, code).catch(
                        catchUnknownError('NamedCharacterSettings deleteNamedCharacter'),
                      )
                    }
                  />
                }
              />
            ))}
          </RowGroup>
          <Button
            size="small"
            status="danger"
            appearance="outline"
            icon="trash-2-outline"
            onPress={askToDeleteAll}
            style={layout.deleteAll}
          >
            {t('shared:common.removeAll').toUpperCase()}
          </Button>
          <LimitHint />
        </ScrollView>
      </DataHandlerView>
    </View>
  );
}

const layout = StyleSheet.create({
  name: { marginLeft: 12 },
  popup: { flexGrow: 1, flexShrink: 1 },
  page: { padding: 12, gap: 16 },
  deleteAll: { alignSelf: 'center', marginTop: 8 },
});
