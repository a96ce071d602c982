/*
 * Draws an invitation as a paper ticket: a coloured band with code and name, the owner with the
 * description, and a footer from the caller, with a torn line between them. The campaign may be
 * missing or incomplete, and the card still renders. The picture lies outside the card, because
 * the card clips its content and would cut off the part that stands above it.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { Campaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarCampaign, AvatarUser } from '../../ui/avatar';
import { Dash, Text, useTheme, View, VR } from '../../ui/kit';
import { IN_FRAME } from '../../ui/kit/Text';
import { UserOnlyName } from '../../ui/names';

interface Props {
  /**
   * Every field is optional, so a full campaign fits as well as a small extract of one.
   */
  campaign?: Pick<Partial<Campaign>, 'name' | 'description' | 'avatarUrl' | 'owner' | 'protected'>;
  /** Below the second tear. */
  footer: ReactNode;
}

/** A ticket to a campaign, with the campaign's picture over its edge. */
export function CampaignInviteCard({ campaign = {}, footer }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  // The nested defaults cover a missing `protected` as well as a missing `code`; either way the
  // band shows a bare "#". Defaults step in for undefined, not for null.
  const { name, description, owner, protected: { code = '' } = {} } = campaign;
  const light = theme.colorBasic100;
  // The picture comes after the card so that it is painted over it. Its layer spans the full width
  // but lets touches through to what lies below.
  return (
    <View style={layout.page}>
      <View level="1" style={layout.card}>
        <View style={[layout.band, { backgroundColor: theme.colorPrimary500 }]}>
          <Text {...IN_FRAME} category="c2" color={light} style={layout.code}>
            #{code}
          </Text>
          <Text category="c2" color={light} textAlign="center" numberOfLines={2} style={layout.small}>
            {t('client:campaign.inviteLink.inviteTo')}
          </Text>
          <Text category="h2" color={light} textAlign="center" accessibilityRole="header" isTitle>
            {name}
          </Text>
        </View>
        <Tear />
        <View row align="center" ph={20} pv={12}>
          <AvatarUser userId={owner} size="large" />
          <VR style={layout.rule} color={theme.backgroundBasicColor4} />
          <View style={layout.story}>
            <UserOnlyName userId={owner} category="s1" numberOfLines={1} />
            {!!description && (
              <Text category="p2" italic numberOfLines={6}>
                {description}
              </Text>
            )}
          </View>
        </View>
        <Tear />
        {footer}
      </View>
      <View style={layout.face}>
        <View level="2" style={layout.frame}>
          <AvatarCampaign campaign={campaign} size="large" />
        </View>
      </View>
    </View>
  );
}

/**
 * A dashed line between two half circles that look punched out of the card's sides.
 */
function Tear() {
  const theme = useTheme();
  // The holes are painted, not cut: they pass for holes only where the ground behind the card has
  // this same colour.
  const hole = { backgroundColor: theme.backgroundBasicColor2 };
  return (
    <View row align="center" aria-hidden>
      <View style={[layout.hole, hole, layout.atStart]} />
      <Dash
        dashLength={20}
        dashThickness={3}
        dashGap={10}
        dashColor={theme.backgroundBasicColor4}
        style={layout.dash}
      />
      <View style={[layout.hole, hole, layout.atEnd]} />
    </View>
  );
}

/**
 * A hole takes no height of its own: 20 less 10 above and 10 below is 0, so it overlaps the
 * sections on both sides. The side margins of -10 push half of it past the card's edge, where
 * `overflow` clips it to a half circle. `zIndex` keeps it above the neighbouring sections. The 40
 * above the band's text leaves room for the picture's lower half.
 */
const layout = StyleSheet.create({
  // The picture's upper half stands above the card.
  page: { paddingTop: 30 },
  card: { borderRadius: 16, overflow: 'hidden' },
  band: { paddingTop: 40, paddingHorizontal: 20, paddingBottom: 16 },
  code: { position: 'absolute', top: 12, right: 16 },
  small: { letterSpacing: 1 },
  hole: { width: 20, height: 20, borderRadius: 10, marginVertical: -10, zIndex: 1 },
  atStart: { marginLeft: -10 },
  atEnd: { marginRight: -10 },
  dash: { flex: 1, marginHorizontal: 6 },
  rule: { alignSelf: 'stretch', marginHorizontal: 16 },
  story: { flex: 1 },
  face: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  frame: { padding: 3, borderRadius: 13 },
});
