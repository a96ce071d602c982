/*
 * The lower part of an invitation card for somebody who was invited. With an error it shows the
 * reason, and for those who are already members a button into the campaign. Without one it offers
 * to accept: the server call comes first, then the invitation is forgotten, the campaign reopened
 * and its chat entered. A failed call leaves the card as it was, ready for another try.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { navigateToChat } from '../../app/navigation';
import { logEvent } from '../../core/analytics';
import { callableInviteByLinkJoin } from '../../core/callables';
import { CHAT_TYPES } from '../../core/chatEnums';
import { ERROR_CODES } from '../../core/errorCodes';
import { catchInternalError } from '../../core/errors';
import { forgetInvitation } from '../../core/invitation';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { type TextName, type Translate, useTranslation } from '../../i18n';
import { reopenCampaign } from '../../messaging/loaders/restoreCampaign';
import { Button, Text, useTheme, View } from '../../ui/kit';

/**
 * Partial, so the type admits that a code may be absent; `getRefusal` then falls back to
 * `unknownError`.
 */
const REFUSALS: Partial<Record<string, TextName<'client:campaign.inviteLink'>>> = {
  [ERROR_CODES.ZUND_CAMPAIGN_FULL]: 'campaignFullError',
  [ERROR_CODES.ZUND_ALREADY_MEMBER]: 'alreadyMemberError',
  [ERROR_CODES.ZUND_USER_BLOCKED]: 'blockedError',
};

/** Why somebody can't join. */
export const getRefusal = (error: string, t: Translate) =>
  t(`client:campaign.inviteLink.${REFUSALS[error] ?? 'unknownError'}`);

interface Props {
  error?: string | null;
  /**
   * Needed for reopening and entering the chat, not for joining, which goes by the code alone.
   */
  campaignId?: string;
  inviteCode: string;
}

/** Accepts an invitation and leads into the campaign, or says why that is not possible. */
export function CardFooter({ error, campaignId, inviteCode }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  const [joining, setJoining] = useState(false);

  // Leaves the invitation first, so that going back from the chat doesn't lead to it again.
  // Without a `campaignId` it just goes back.
  const enter = () => {
    navigation.goBack();
    if (campaignId) navigateToChat(CHAT_TYPES.CAMPAIGN, campaignId);
  };
  // Has to stay below the hooks: `error` may change between renders, and React needs the same
  // hooks in each.
  if (error) {
    return (
      <>
        <View center style={[layout.refused, { backgroundColor: theme.colorDanger600 }]}>
          <Text category="h6" color={theme.colorBasic100}>
            {t('client:campaign.inviteLink.unableToJoin')}
          </Text>
          <Text category="p2" color={theme.colorBasic100} textAlign="center">
            {getRefusal(error, t)}
          </Text>
        </View>
        {error === ERROR_CODES.ZUND_ALREADY_MEMBER && (
          <View center style={layout.button}>
            <Button size="small" onPress={enter}>
              {t('client:campaign.inviteLink.openCampaign')}
            </Button>
          </View>
        )}
      </>
    );
  }
  // The order matters: nothing after the join call runs unless the server accepted it.
  const accept = async () => {
    setJoining(true);
    try {
      await callableInviteByLinkJoin({ inviteCode });
      // Not before the join, or a failed attempt would lose the invitation.
      forgetInvitation();
      // Has a catch of its own, since the user is a member by now and a failure here must not be
      // shown as a failed join.
      if (campaignId) await reopenCampaign(campaignId).catch(catchInternalError('CardFooter reopenCampaign'));
      logEvent('INVITE_LINK_JOINED');
      Toast.success(t('client:campaign.inviteLink.joinedCampaign'));
      // Who has gone elsewhere meanwhile stays there.
      if (!navigation.isFocused()) {
        // The screen may still be mounted below another one, so its button must not go on loading.
        setJoining(false);
        return;
      }
      // `joining` stays true here, which keeps the button disabled while the screen closes.
      enter();
    } catch (failure) {
      // The button is released afterwards so that the user can try again.
      handleServerError(failure, 'CardFooter onAcceptInvite');
      setJoining(false);
    }
  };
  return (
    <View center style={layout.button}>
      <Button
        size="small"
        status="success"
        loading={joining}
        disabled={joining}
        onPress={() => void accept()}
      >
        {t('client:campaign.inviteLink.acceptButton')}
      </Button>
    </View>
  );
}

const layout = StyleSheet.create({
  refused: { padding: 20, gap: 2 },
  button: { paddingHorizontal: 20, paddingTop: 12, paddingBottom: 20 },
});
