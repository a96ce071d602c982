import { StyleSheet } from 'react-native';
import type { FoundListing } from '../../core/callables';
import type { Listing } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { HR, Text, View } from '../../ui/kit';
import {
  getCapacity,
  LFPBadgeEnabledAt,
  LFPBadgeLanguage,
  LFPBadgeMature,
  LFPBadgeNewPlayers,
  LFPBadgePlayerSlots,
  LFPBadgeTimezone,
  LFPBadgeType,
} from '../../ui/listings';
import { getChoiceName } from '../options/names';
import { useLfpTypeOptions } from '../options/useLfpTypeOptions';
import { FactRow, HighlightBadge } from './pieces';

/** All that a listing says about its campaign. */
export function ListingFacts({ lfp }: { lfp: Listing | FoundListing }) {
  const { t } = useTranslation();
  const type = useLfpTypeOptions().find(({ value }) => value === lfp.type);
  return (
    <>
      <View row style={layout.tiles}>
        <HighlightBadge
          title={t('client:lookingForPlayers.fields.campaignType')}
          value={type?.label ?? ''}
          Badge={<LFPBadgeType type={lfp.type} />}
        />
        <HighlightBadge
          title={t('client:lookingForPlayers.fields.slotsTaken')}
          value={`${lfp.membersCount ?? 1}/${getCapacity(lfp.playerSlots)}`}
          Badge={<LFPBadgePlayerSlots iconOnly />}
        />
        <HighlightBadge
          title={t('client:lookingForPlayers.fields.language')}
          value={getChoiceName(lfp.language ?? '', t)}
          Badge={<LFPBadgeLanguage />}
        />
      </View>
      <Text category="h6" accessibilityRole="header">
        {t('client:lookingForPlayers.fields.description').toUpperCase()}
      </Text>
      <Text category="c1" selectable style={layout.description}>
        {lfp.description}
      </Text>
      <HR marginHorizontal={0} marginVertical={12} />
      <FactRow
        title={t('client:lookingForPlayers.fields.started')}
        value={getSince(lfp.enabledAt)}
        Badge={<LFPBadgeEnabledAt />}
      />
      <FactRow
        title={t('client:lookingForPlayers.fields.timeZone')}
        value={lfp.timezone || t('shared:common.notSpecified')}
        Badge={<LFPBadgeTimezone />}
      />
      {!!lfp.mature && (
        <FactRow
          title={t('client:lookingForPlayers.fields.matureDarkSensitive')}
          value={t('client:lookingForPlayers.edit.matureDescription')}
          Badge={<LFPBadgeMature />}
        />
      )}
      {!!lfp.newPlayers && (
        <FactRow
          title={t('client:lookingForPlayers.fields.beginnersWelcome')}
          value={t('client:lookingForPlayers.edit.beginnersWelcomeDescription')}
          Badge={<LFPBadgeNewPlayers />}
        />
      )}
      <HR marginHorizontal={0} marginVertical={12} />
    </>
  );
}

const layout = StyleSheet.create({
  tiles: { gap: 8, marginTop: 16, marginBottom: 24 },
  description: { marginTop: 4, lineHeight: 20 },
});
