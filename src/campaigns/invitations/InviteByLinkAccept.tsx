import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { logEvent } from '../../core/analytics';
import { callableInviteByLinkGet } from '../../core/callables';
import { ERROR_CODES } from '../../core/errorCodes';
import { useAsyncEffect } from '../../core/hooks';
import { forgetInvitation } from '../../core/invitation';
import { useNavigation } from '../../core/navigation';
import { checkIfNetworkError } from '../../core/networkErrors';
import type { ScreenProps } from '../../core/routes';
import { handleServerError } from '../../core/serverErrors';
import { useRetry } from '../../core/useRetry';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Screen, ScrollView } from '../../ui/kit';
import { CampaignInviteCard } from './CampaignInviteCard';
import { CardFooter, getRefusal } from './CardFooter';

type Answer = Awaited<ReturnType<typeof callableInviteByLinkGet>>;

/** What a link invites to. */
export function InviteByLinkAccept({ route: { params } }: ScreenProps<'INVITE_BY_LINK_ACCEPT'>) {
  const { inviteCode } = params;
  const navigation = useNavigation();
  useEffect(
    () =>
      navigation.addListener('beforeRemove', ({ data: { action } }) => {
        // The browser's steps have no source, and may have been meant for the pages of the sign-up: it comes again.
        if (action.source) forgetInvitation();
      }),
    [navigation],
  );
  // Another link may come while this one is shown.
  return <Invitation key={inviteCode} inviteCode={inviteCode} />;
}

function Invitation({ inviteCode }: { inviteCode: string }) {
  const { t } = useTranslation();
  const [answer, setAnswer] = useState<Answer>();
  const [loading, setLoading] = useState(true);
  const [failure, setFailure] = useState<unknown>();

  const look = async (isShown: { current: boolean }, isQuiet = false) => {
    try {
      const found = await callableInviteByLinkGet({ inviteCode });
      if (!isShown.current) return;
      // There is nothing to answer.
      if (found.error) forgetInvitation();
      const { ZUND_CAMPAIGN_FULL, ZUND_ALREADY_MEMBER } = ERROR_CODES;
      logEvent('INVITE_LINK_CAMPAIGN', {
        isFull: found.error === ZUND_CAMPAIGN_FULL,
        alreadyMember: found.error === ZUND_ALREADY_MEMBER,
      });
      setAnswer(found);
    } catch (error) {
      if (!isShown.current) return;
      if (!isQuiet) handleServerError(error, 'InviteByLinkAccept callableInviteByLinkGet');
      setFailure(error);
    }
    if (isShown.current) setLoading(false);
  };
  useAsyncEffect(isShown => look(isShown), []);
  // Who knows of the failure is not told again.
  useRetry(checkIfNetworkError(failure) && failure, () => void look({ current: true }, true));

  const lookAgain = () => {
    setLoading(true);
    void look({ current: true });
  };
  // Behind a dead link stands no campaign.
  if (answer?.error && !answer.campaign?.name) {
    return (
      <Screen level="2">
        <DataHandlerView
          customProps={{
            emptyTitle: t('client:campaign.inviteLink.unableToJoin'),
            emptyText: getRefusal(answer.error, t),
          }}
        />
      </Screen>
    );
  }
  return (
    <Screen level="2">
      <DataHandlerView data={answer} meta={{ loading, error: !answer && failure }} refetch={lookAgain}>
        <ScrollView contentContainerStyle={layout.page}>
          <CampaignInviteCard
            campaign={answer?.campaign}
            footer={
              <CardFooter error={answer?.error} campaignId={answer?.campaign.key} inviteCode={inviteCode} />
            }
          />
        </ScrollView>
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({
  page: { padding: 20, paddingTop: 14, width: '100%', maxWidth: 440, alignSelf: 'center' },
});
