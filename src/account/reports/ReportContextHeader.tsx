/*
 * Tells above a report what it is about: one line of text and, for a user or a campaign, the
 * picture and the name below it. ReportContextHeader chooses by the ids that are present. For a
 * campaign or a listing a small component loads the record and passes it to ReportedCampaign, and
 * each variant ends up in the same Frame.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useCampaign, useLookingForPlayersRemote } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarCampaign, AvatarUser } from '../../ui/avatar';
import { Dash, Text, useTheme, View } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';
import type { Reported } from './sendReport';

/**
 * Put into the translated sentence as a parameter, so the name can have its own style within the
 * line.
 */
const Sender = ({ userId }: { userId?: string }) => (
  <UserOnlyName userId={userId} category="s2" hideWarriorBadge />
);

/**
 * A message has only the line. The row below is then left out, so that it takes up no gap.
 */
function Frame({ line, children }: { line: ReactNode; children?: ReactNode }) {
  const theme = useTheme();
  return (
    <View>
      <View align="center" style={layout.about}>
        <Text category="c1" appearance="hint" textAlign="center">
          {line}
        </Text>
        {!!children && (
          <View row align="center" style={layout.subject}>
            {children}
          </View>
        )}
      </View>
      <Dash dashThickness={1} dashGap={5} dashLength={6} dashColor={theme.backgroundBasicColor4} />
    </View>
  );
}

interface CampaignProps {
  /**
   * Changes only the word in the line; both kinds are drawn alike.
   */
  context: 'campaign' | 'lfp';
  /**
   * Missing until the record has arrived. The avatar then gets an empty object, and the name stays
   * blank.
   */
  campaign?: { name?: string; avatarUrl?: string; owner?: string };
}

function ReportedCampaign({ context, campaign }: CampaignProps) {
  const { t } = useTranslation();
  const line = t('client:report.walkthrough.campaignReportHeader', {
    context: <Text category="s2">{t(`client:report.contexts.${context}`)}</Text>,
    username: <Sender userId={campaign?.owner} />,
  });
  return (
    <Frame line={line}>
      <AvatarCampaign campaign={campaign ?? {}} size="medium" />
      <Text category="s1" numberOfLines={1} style={layout.name}>
        {campaign?.name}
      </Text>
    </Frame>
  );
}

/**
 * This and OfListing are separate components because each needs a different hook, and
 * ReportContextHeader can choose between components but not between hooks.
 */
const OfCampaign = ({ campaignId }: { campaignId: string }) => (
  <ReportedCampaign context="campaign" campaign={useCampaign(campaignId)[0]} />
);
const OfListing = ({ lfpId }: { lfpId: string }) => (
  <ReportedCampaign context="lfp" campaign={useLookingForPlayersRemote(lfpId)[0]} />
);

/** What is being reported. */
export function ReportContextHeader({ userId, campaignId, messageId, lfpId }: Omit<Reported, 'context'>) {
  const { t } = useTranslation();
  // Has to come before the test for userId, since a message brings the id of its sender along and
  // would otherwise be shown as a report of that user.
  if (messageId) {
    const username = <Sender userId={userId} />;
    return <Frame line={t('client:report.walkthrough.messageReportHeader', { username })} />;
  }
  if (userId) {
    const context = <Text category="s2">{t('client:report.contexts.userProfile')}</Text>;
    return (
      <Frame line={t('client:report.walkthrough.userReportHeader', { context })}>
        <AvatarUser userId={userId} size="medium" />
        <UserOnlyName userId={userId} category="s1" numberOfLines={1} style={layout.name} />
      </Frame>
    );
  }
  if (campaignId) return <OfCampaign campaignId={campaignId} />;
  // Without any id there is no header at all.
  return lfpId ? <OfListing lfpId={lfpId} /> : null;
}

const layout = StyleSheet.create({
  about: { gap: 8, paddingHorizontal: 15, paddingBottom: 14 },
  subject: { gap: 10 },
  name: { flexShrink: 1 },
});
