import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableInviteByLinkCreate } from '../../core/callables';
import { getReachableUrl } from '../../core/cloud';
import { catchUnknownError, unknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { shareSheet } from '../../platform/shareSheet';
import { Button, copyTextToClipboard, Icon, Spinner, Text, TouchableOpacity, View } from '../../ui/kit';
import { takeLostFocus } from '../../ui/kit/keys';
import { useCampaignInviteByLink } from './useCampaignInviteByLink';

interface Created {
  url: string;
  /** The link that the new one has replaced. */
  former?: string;
}

/** Shows, shares and renews the link. */
export function CardFooterEditing({ campaignId }: { campaignId: string }) {
  const [invite, { loading }] = useCampaignInviteByLink(campaignId);
  const [created, setCreated] = useState<Created>();
  const [creating, setCreating] = useState(false);
  // The new link is here before the record that tells of it.
  const url = created && (!invite?.url || invite.url === created.former) ? created.url : invite?.url;

  const onRefreshLink = async () => {
    setCreating(true);
    try {
      const link = await callableInviteByLinkCreate({ campaignId });
      logEvent('INVITE_LINK_CREATE');
      setCreated({ url: link, former: invite?.url });
    } catch (error) {
      unknownError(error, 'CardFooterEditing onRefreshLink');
    }
    setCreating(false);
  };
  const footer = { creating, onCreate: () => void onRefreshLink() };
  const draw = () => {
    if (url) return <WithInviteLink {...footer} isNew={!!created} url={getReachableUrl(url)} />;
    return loading ? <Spinner size="tiny" /> : <WithoutInviteLink {...footer} />;
  };
  return <View style={layout.footer}>{draw()}</View>;
}

interface FooterProps {
  creating: boolean;
  onCreate: () => void;
}

function WithInviteLink({ url, isNew, creating, onCreate }: FooterProps & { url: string; isNew: boolean }) {
  const { t } = useTranslation();
  const copy = () => {
    logEvent('INVITE_LINK_COPY');
    copyTextToClipboard(url);
  };
  const share = () => {
    logEvent('INVITE_LINK_SHARE');
    shareSheet
      .shareText(url, {
        title: t('client:campaign.inviteLink.androidShareTitle'),
        subject: t('client:campaign.inviteLink.iosShareEmailSubject'),
      })
      .catch(catchUnknownError('CardFooterEditing onShare'));
  };
  return (
    <>
      <TouchableOpacity
        ref={isNew ? takeLostFocus : undefined}
        accessibilityLabel={`${t('client:chat.message.copyText')}: ${url}`}
        onPress={copy}
        style={layout.link}
      >
        <Text category="c1" status="info" numberOfLines={2} textAlign="center" style={layout.address}>
          {url}
        </Text>
        <Icon name="clipboard-outline" size={16} />
      </TouchableOpacity>
      <View row center mt={8} style={layout.buttons}>
        {shareSheet.canShareText && (
          <Button size="tiny" icon="share-outline" disabled={creating} onPress={share}>
            {t('client:campaign.inviteLink.shareLinkButton')}
          </Button>
        )}
        <Button size="tiny" appearance="outline" icon="refresh-outline" loading={creating} onPress={onCreate}>
          {t('client:campaign.inviteLink.newLinkButton')}
        </Button>
      </View>
    </>
  );
}

function WithoutInviteLink({ creating, onCreate }: FooterProps) {
  const { t } = useTranslation();
  return (
    <Button size="tiny" status="warning" icon="link-2-outline" loading={creating} onPress={onCreate}>
      {t('client:campaign.inviteLink.generateLinkButton')}
    </Button>
  );
}

const layout = StyleSheet.create({
  footer: { alignItems: 'center', paddingHorizontal: 20, paddingTop: 12, paddingBottom: 20 },
  link: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
  },
  // An address has no blanks to break at.
  address: { flexShrink: 1, minWidth: 0 },
  buttons: { gap: 10 },
});
