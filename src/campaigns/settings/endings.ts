/*
 * Ends a user's part in a campaign, by deleting it for everybody or by leaving it. Each exported
 * function opens a confirmation and, once it is accepted, hands an Ending to one shared runner
 * that shows the loading text, makes the call, reports success and then calls onDone. The event is
 * logged within the call itself, as it differs from ending to ending.
 */
import { logEvent } from '../../core/analytics';
import {
  callableCampaignDelete,
  callableCampaignTutorialDelete,
  callableMemberLeave,
} from '../../core/callables';
import { getUserId } from '../../core/store';
import { Toast } from '../../core/toast';
import type { Campaign } from '../../data/app';
import { t } from '../../i18n';
import { getActiveCharacters } from '../../messaging/characters/activeCharacters';
import { checkIsCampaignTutorial } from '../../messaging/chats/campaigns';
import { confirm, whileLoading } from '../../ui/modal';

/**
 * What sets one ending apart from another: its two texts, the label given to the loading helper,
 * and the work to do.
 */
interface Ending {
  loading: string;
  done: string;
  context: string;
  run: () => Promise<void>;
}

const end = ({ loading, done, context, run }: Ending, onDone: () => void) =>
  whileLoading(
    loading,
    async () => {
      // The order matters: if the call is rejected, neither the success message nor onDone is
      // reached, so the caller's screen does not close as though it had worked.
      await run();
      Toast.success(done);
      onDone();
    },
    context,
  );

/**
 * The name falls back to empty text, so that a campaign without one does not put “undefined” into
 * the messages.
 */
export const confirmDeletion = ({ key: campaignId, name = '' }: Campaign, onDone: () => void) =>
  confirm({
    title: t('client:campaign.settings.deleteTitle'),
    message: [
      t('client:campaign.settings.deleteForAll', { name }),
      t('client:campaign.settings.deleteMessage'),
    ].join('\n\n'),
    confirmText: t('shared:common.delete'),
    destructive: true,
    onConfirm: () =>
      void end(
        {
          loading: t('client:campaign.settings.deletingCampaign', { name }),
          done: t('client:campaign.settings.campaignDeleted', { name }),
          context: 'CampaignSettings onDeleteConfirmed',
          run: async () => {
            await callableCampaignDelete({ campaignId });
            logEvent('CAMPAIGN_DELETED');
          },
        },
        onDone,
      ),
  });

/** A tutorial has no other player, so it ends with its only one. */
const leave = async (campaignId: string, step?: string) => {
  // A step marks a tutorial and is logged with the event. It is tested for truth, so a missing or
  // empty step takes the ordinary way of leaving.
  if (step) {
    await callableCampaignTutorialDelete({ campaignId });
    logEvent('TUTORIAL_DELETE', { step });
  } else {
    await callableMemberLeave({ campaignId });
    logEvent('MEMBER_LEFT');
  }
};

/** A tutorial ends as it is. */
const losesCharacter = (campaign: Omit<Campaign, 'key'>) =>
  !checkIsCampaignTutorial(campaign) &&
  getActiveCharacters(campaign.characters, { userId: getUserId(), canViewNPC: false, onlyPlayable: true })
    .length > 0;

/**
 * The key is split off from the rest, which is why losesCharacter takes a campaign without one.
 * The warning is worked out when the dialog opens and not when it is accepted.
 */
export const confirmLeaving = ({ key: campaignId, name = '', ...campaign }: Campaign, onDone: () => void) =>
  confirm({
    title: t('client:campaign.settings.leaveTitle'),
    message: [
      ...(losesCharacter(campaign) ? [t('client:campaign.settings.leaveCharacters')] : []),
      t('client:campaign.settings.leaveMessage'),
    ].join('\n\n'),
    confirmText: t('client:campaign.settings.leave'),
    destructive: true,
    onConfirm: () =>
      void end(
        {
          loading: t('client:campaign.settings.leavingCampaign', { name }),
          done: t('client:campaign.settings.leftCampaign', { name }),
          context: 'CampaignSettings onLeaveConfirmed',
          // Left as a function so that nothing is sent until the runner calls it, after the user
          // has confirmed.
          run: () => leave(campaignId, campaign.protected?.tutorial),
        },
        onDone,
      ),
  });
