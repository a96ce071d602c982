/*
 * Draws the settings screen of one campaign: its header, the settings for everybody, the personal
 * ones, moderation, and the button that deletes or leaves it. The campaign, the user's own record
 * of it and the permissions are read by the id from the route, and useSettings turns the first two
 * into switch values and toggles. Permissions work in two ways: rows the user has no right to are
 * left out, while switches stay visible and are disabled, so their value can still be read.
 */
import { StyleSheet } from 'react-native';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { useCampaign, useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { DataHandlerView } from '../../ui/data-handler';
import {
  Button,
  ScrollViewWithImage,
  SettingsGroup,
  SettingsRow,
  SettingsSwitch,
  TEXT_FADE,
  Text,
  View,
} from '../../ui/kit';
import { CampaignHeader } from './CampaignHeader';
import { confirmDeletion, confirmLeaving } from './endings';
import { LookingForPlayersItem } from './LookingForPlayersItem';
import { MuteItem } from './MuteItem';
import { PERSONAL, useSettings } from './useSettings';

/**
 * These are the keys under which the permissions are looked up below, so may[EDIT] answers whether
 * this user may edit.
 */
const { EDIT, MUTE, EDIT_LFP, EDIT_CAN_COPY, EDIT_PERSONAL_SETTINGS, REPORT, DELETE, MEMBER_LEAVE } =
  ACTIONS.CAMPAIGN;

/** What the user may change about a campaign: for everybody, and for themselves. */
export function CampaignSettings({
  route: {
    params: { campaignId },
  },
}: ScreenProps<'CAMPAIGN_SETTINGS'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [campaign, meta] = useCampaign(campaignId);
  // The record belongs to the user and not to the campaign. It goes into useSettings with the
  // campaign, as the screen mixes values from both.
  const [record] = useUserCampaign(campaignId);
  const may = useCampaignPermissions(campaignId);
  // The toggles are passed on with void because a switch does not wait for them to finish. The
  // personal ones take the field's name, so one function serves all rows drawn from PERSONAL.
  const { settings, toggleCopying, togglePersonal } = useSettings(campaignId, campaign, record);

  // Draws a row in the danger colour. It is called as a plain function and not rendered as a
  // component: a component created anew in each render would have its rows unmounted and mounted
  // again each time.
  const report = (title: string, onPress: () => void) => (
    <SettingsRow
      title={
        <Text category="s1" status="danger">
          {title}
        </Text>
      }
      onPress={onPress}
    />
  );
  // Given to the handler as a function, so that building the content is left to it. The campaign
  // is checked here again, because it can be undefined and the content reads its fields. Without
  // an avatar the content gets 24 of padding at the top. At the bottom, the right to delete goes
  // before the right to leave: a user with both sees only deletion, and icon, text and action all
  // follow that same check. Either ending gets goBack, to close the screen once it is done.
  const draw = () =>
    campaign && (
      <ScrollViewWithImage
        item={campaign}
        maxHeight={343}
        fade={TEXT_FADE}
        contentContainerStyle={[layout.content, !campaign.avatarUrl && { paddingTop: 24 }]}
      >
        <CampaignHeader campaign={campaign} />
        <SettingsGroup title={t('client:campaign.settings.mainSettings')}>
          {may[EDIT] && (
            <SettingsRow
              icon="edit-outline"
              title={t('client:campaign.edit.editCampaign')}
              onPress={() => navigation.navigate('CAMPAIGN_EDIT_INFO', { campaignId })}
            />
          )}
          {may[MUTE] && <MuteItem campaignId={campaignId} />}
          {may[EDIT_LFP] && <LookingForPlayersItem campaignId={campaignId} />}
          <SettingsSwitch
            title={t('client:campaign.settings.cantCopyTitle')}
            description={t('client:campaign.settings.cantCopyDescription')}
            value={settings.dontAllowCopying}
            disabled={!may[EDIT_CAN_COPY]}
            onChange={() => void toggleCopying()}
          />
        </SettingsGroup>
        <SettingsGroup title={t('client:campaign.settings.personalSettings')}>
          {PERSONAL.map(([field, title, description]) => (
            <SettingsSwitch
              key={field}
              title={t(`client:campaign.settings.${title}`)}
              description={t(`client:campaign.settings.${description}`)}
              value={settings[field]}
              disabled={!may[EDIT_PERSONAL_SETTINGS]}
              onChange={() => void togglePersonal(field)}
            />
          ))}
        </SettingsGroup>
        <SettingsGroup title={t('client:titles.moderation')}>
          {report(t('client:campaign.settings.reportIssue'), () =>
            navigation.navigate('CONTACT_US', { campaignId, context: 'CAMPAIGN' }),
          )}
          {may[REPORT] &&
            report(t('client:lookingForPlayers.report.reportCampaignButton'), () =>
              navigation.navigate('REPORT_CONTENT', { campaignId, context: 'campaign' }),
            )}
        </SettingsGroup>
        {(may[DELETE] || may[MEMBER_LEAVE]) && (
          <View center>
            <Button
              size="small"
              status="danger"
              appearance="outline"
              icon={may[DELETE] ? 'trash-2-outline' : 'log-out-outline'}
              onPress={() => (may[DELETE] ? confirmDeletion : confirmLeaving)(campaign, navigation.goBack)}
            >
              {t(`client:campaign.settings.${may[DELETE] ? 'deleteThisCampaign' : 'leaveThisCampaign'}`)}
            </Button>
          </View>
        )}
      </ScrollViewWithImage>
    );
  // The handler gets the campaign together with its loading state and stands inside the
  // background, so the screen has its colour before the content is there.
  return (
    <View flex level="2">
      <DataHandlerView data={campaign} meta={meta}>
        {draw}
      </DataHandlerView>
    </View>
  );
}

const layout = StyleSheet.create({
  content: { paddingHorizontal: 12, paddingBottom: 24, gap: 24 },
});
