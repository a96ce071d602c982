import { memo, useState } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import logo from '../../../common/assets/images/compact-white-logo.png';
import { showInterstitialAd } from '../../app/ads';
import type { FoundListing } from '../../core/callables';
import { isWeb } from '../../core/env';
import { getShadow } from '../../core/layout';
import { useNavigation } from '../../core/navigation';
import { usePendingAskingToJoin } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getSince } from '../../i18n/since';
import { rememberPressedListing } from '../../messaging/listings/pressedListing';
import { AvatarUser } from '../../ui/avatar';
import { FastImage, Image, LinearGradient, Text, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { walkedRow } from '../../ui/kit/walkRows';
import {
  getTypeLook,
  LFPBadgeMature,
  LFPBadgeNewPlayers,
  LFPBadgePlayerSlots,
  LFPBadgeType,
  LFPDescription,
} from '../../ui/listings';
import { getChoiceName } from '../options/names';

type CardItem = Partial<Omit<FoundListing, 'membersCount'>> & { membersCount?: number | string };

interface Props {
  item: CardItem;
  /** Fills its row when absent. */
  width?: number;
  /** Of a listing that is still being written: there is nothing to open. */
  previewMode?: boolean;
}

/** Place and opacity of the ground: it starts slowly, so that the picture keeps its colours for longer. */
const FADE = [
  [0.4, '00'],
  [0.58, '1F'],
  [0.76, '80'],
  [0.88, 'D9'],
  [0.95, 'FF'],
] as const;

/** The offset of "(UTC+01:00) Amsterdam, Berlin, …". */
const getZone = (timezone?: string | null) => /\([^()]*\)/.exec(timezone ?? '')?.[0] ?? '';

function Picture({ item }: { item: CardItem }) {
  const theme = useTheme();
  const ground = theme.backgroundBasicColor1;
  return (
    <View style={layout.picture}>
      {item.avatarUrl ? (
        <FastImage source={{ uri: item.avatarUrl }} style={layout.image} resizeMode="cover" />
      ) : (
        <View
          center
          style={[
            StyleSheet.absoluteFill,
            layout.placeholder,
            { backgroundColor: getTypeLook(item.type)?.color ?? theme.colorBasic700 },
          ]}
        >
          <Image source={logo} tintColor={theme.backgroundBasicColor2} style={layout.logo} />
        </View>
      )}
      <LinearGradient
        colors={FADE.map(([, opacity]) => ground + opacity)}
        locations={FADE.map(([place]) => place)}
        style={StyleSheet.absoluteFill}
      />
      <View row align="flex-end" justify="space-between" style={layout.onPicture}>
        <View style={[layout.ring, { backgroundColor: ground }]}>
          <AvatarUser userId={item.owner} />
        </View>
        <View row style={layout.badges}>
          {!!item.newPlayers && <LFPBadgeNewPlayers />}
          {!!item.mature && <LFPBadgeMature />}
          <LFPBadgePlayerSlots membersCount={item.membersCount} playerSlots={item.playerSlots} />
        </View>
      </View>
    </View>
  );
}

function Words({ item }: { item: CardItem }) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [requests] = usePendingAskingToJoin();
  const request = requests?.find(({ campaignId }) => campaignId === item.key);
  return (
    <View style={layout.body}>
      <View>
        <View style={layout.title}>
          <View flex>
            <Text category="h6">{item.name}</Text>
            {!!item.rpg && (
              <Text
                category="c2"
                color={getTypeLook(item.type)?.inkColor ?? theme.textBasicColor}
                numberOfLines={1}
              >
                {getChoiceName(item.rpg, t)}
              </Text>
            )}
          </View>
          <LFPBadgeType type={item.type} style={layout.type} />
        </View>
        <Text category="c1" numberOfLines={4} style={layout.description}>
          {item.description}
        </Text>
      </View>
      <View row justify="space-between" style={layout.facts}>
        {request ? (
          <LFPDescription atj={request} />
        ) : (
          <Text category="c1" appearance="hint" numberOfLines={1}>
            {getSince(item.enabledAt)}
          </Text>
        )}
        <Text category="c1" appearance="hint" numberOfLines={1} style={layout.language}>
          {[getChoiceName(item.language ?? '', t), getZone(item.timezone)].filter(Boolean).join(' ')}
        </Text>
      </View>
    </View>
  );
}

export function LookingForPlayersItem({ item, width, previewMode }: Props) {
  const theme = useTheme();
  useTranslation(); // the time since the listing is told in the app's language
  const navigation = useNavigation();
  const [isHovered, setHovered] = useState(false);
  const { key: lfpId } = item;
  const open = () => {
    if (!lfpId) return;
    rememberPressedListing({ ...item, key: lfpId, membersCount: Number(item.membersCount ?? 1) });
    showInterstitialAd(() =>
      navigation.navigate('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
        screen: 'LOOKING_FOR_PLAYERS_DETAILS',
        params: { lfpId },
      }),
    );
  };
  return (
    <View
      {...walkedRow}
      level="1"
      onPointerEnter={() => setHovered(!previewMode)}
      onPointerLeave={() => setHovered(false)}
      style={[
        layout.card,
        !!width && { width },
        getShadow(),
        isHovered && layout.raised,
        previewMode && { borderWidth: 1, borderColor: theme.borderBasicColor3 },
      ]}
    >
      <TouchableOpacity activeOpacity={0.7} onPress={previewMode ? undefined : open} style={layout.touch}>
        <Words item={item} />
        <Picture item={item} />
      </TouchableOpacity>
    </View>
  );
}

export default memo(LookingForPlayersItem);

const raised: ViewStyle = isWeb ? { boxShadow: '0px 6px 18px 0px #00000026' } : {};

/** What the keys lead to comes into view with its focus ring. */
const ringRoom: object = isWeb ? { scrollMargin: 10 } : {};

const layout = StyleSheet.create({
  // The columns of the listing browser count on its margins.
  card: { margin: 10, borderRadius: 10, ...ringRoom },
  raised,
  // Read in the order in which it matters, from the name on, and seen with the picture on top.
  touch: {
    flexGrow: 1,
    flexDirection: 'column-reverse',
    justifyContent: 'flex-end',
    borderRadius: 10,
    // Here and not on the card, which would cut off the focus ring; within it, the picture would cover that.
    overflow: 'hidden',
  },
  picture: { height: 190 },
  // Its middle stands in that of what the fade leaves clear. The button cuts off the rest.
  image: { position: 'absolute', top: -54, left: 0, right: 0, bottom: 0 },
  placeholder: { paddingBottom: 40 },
  logo: { width: 84, height: 96 },
  onPicture: { position: 'absolute', left: 12, right: 12, bottom: 0 },
  ring: { padding: 2, borderRadius: 24 },
  badges: { gap: 6 },
  body: { flexDirection: 'column-reverse', paddingHorizontal: 14, paddingTop: 8, paddingBottom: 16 },
  facts: { gap: 12 },
  language: { flexShrink: 1 },
  title: { flexDirection: 'row-reverse', alignItems: 'center', gap: 10, marginTop: 8 },
  type: { width: 32, height: 32 },
  description: { marginTop: 8, lineHeight: 19, maxWidth: 480 },
});
