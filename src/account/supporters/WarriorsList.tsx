/*
 * Shows the supporters of the app as one card per tier, from the highest down. The record that
 * `useAllPatrons` reads goes through `getTiers`, and the resulting list is handed both to
 * `DataHandlerView`, with the state of the loading, and to the list that draws a `TierCard` for
 * each entry. Under the list stands an invitation to Discord, in builds that have a link for it.
 */
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import discord from '../../../common/assets/images/socials/discord.png';
import { openDiscordLink } from '../../core/links';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, FlatList, Image, Screen, Text, useTheme, View } from '../../ui/kit';
import { getReadingStop } from '../../ui/kit/keys';
import { getTiers, TIERS } from './tiers';
import { useAllPatrons } from './useAllPatrons';

function TierCard({ tier, people }: ReturnType<typeof getTiers>[number]) {
  const { t } = useTranslation();
  const theme = useTheme();
  // The tier comes from the data and may have no entry here; the card then shows its heading
  // without picture or name. The heading is the tier divided by 100, so 1200 reads D12 and 10,000
  // reads D100.
  const { name, die } = TIERS[tier] ?? {};
  return (
    <View level="1" style={[layout.card, { borderColor: theme.backgroundBasicColor4 }]}>
      <View level="2" row align="center" style={layout.head}>
        {!!die && <Image source={die} size={40} accessible={false} alt="" />}
        <View flex>
          <Text category="h5" status="primary" accessibilityRole="header" style={layout.tier}>
            D{tier / 100}
          </Text>
          {!!name && <Text category="c1">{name}</Text>}
        </View>
        <Text category="c2" appearance="hint">
          {t('client:warriors.warriors', { count: people.length })}
        </Text>
      </View>
      <View style={layout.people}>
        {people.map(({ key, n }) => (
          <Text key={key} category="p1">
            {n}
          </Text>
        ))}
      </View>
    </View>
  );
}

/** Asks to join them, on a page that not every build names. */
function Invitation() {
  const { t } = useTranslation();
  const theme = useTheme();
  if (!openDiscordLink) return null;
  return (
    <View align="center" style={[layout.foot, { borderColor: theme.backgroundBasicColor4 }]}>
      <Text category="c1" appearance="hint" textAlign="center">
        {t('client:warriors.kindlySupported')}
      </Text>
      <Button iconImage={discord} iconSize={20} onPress={() => void openDiscordLink?.()}>
        {t('client:contactUs.joinDiscord')}
      </Button>
    </View>
  );
}

/** Who supports the app. */
export function WarriorsList() {
  const { t } = useTranslation();
  const [patrons, meta] = useAllPatrons();
  // `getTiers` sorts everybody and builds new arrays, so its result is kept until the record
  // changes. Without this each render would repeat that work and hand the list new data.
  const tiers = useMemo(() => getTiers(patrons), [patrons]);
  return (
    <Screen>
      <DataHandlerView
        data={tiers}
        meta={meta}
        alwaysShowLoading
        customProps={{
          emptyTitle: t('client:warriors.emptyTitle'),
          emptyText: t('client:warriors.emptyText'),
        }}
      >
        <FlatList
          {...getReadingStop(t('client:settings.app.zundWarriors'))}
          flex
          data={tiers}
          keyExtractor={({ tier }) => String(tier)}
          renderItem={({ item }) => <TierCard {...item} />}
          contentContainerStyle={layout.list}
        />
        <Invitation />
      </DataHandlerView>
    </Screen>
  );
}

/**
 * The hidden overflow cuts the shaded head of a card off at its rounded corners, and tabular
 * figures give the digits of each heading the same width.
 */
const layout = StyleSheet.create({
  list: { padding: 12, gap: 12 },
  card: { borderWidth: 1, borderRadius: 12, overflow: 'hidden' },
  head: { paddingHorizontal: 14, paddingVertical: 8, gap: 12 },
  tier: { fontVariant: ['tabular-nums'] },
  people: { paddingHorizontal: 14, paddingVertical: 10, gap: 6 },
  foot: { padding: 14, gap: 12, borderTopWidth: 1 },
});
