/*
 * Puts together the menu of what can be done with a user. Reporting and viewing the profile are
 * offered for anybody; changing the co-GM role and removing the member are added when a campaign
 * is given and the rights allow it. Those two call the backend behind a loading indicator, removal
 * only after a confirmation. The helpers stand outside the hook and get all they need in one
 * Member object.
 */
import { logEvent } from '../../core/analytics';
import { callableCampaignCoGM, callableMemberRemove } from '../../core/callables';
import { REPORT_CONTEXTS } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { getUserName, useCampaign, useUser } from '../../data/app';
import { t, useTranslation } from '../../i18n';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { confirm, whileLoading } from '../../ui/modal';
import type { Option } from '../../ui/options';

interface Member {
  campaignId: string;
  memberId: string;
  name: string;
}

/**
 * The flag is the state wanted and not a toggle, so the caller passes the opposite of what the
 * member has now.
 */
const changeCoGM = ({ campaignId, memberId, name }: Member, coGM: boolean) =>
  whileLoading(
    t('client:campaign.membersList.adjustingPermissions', { name }),
    async () => {
      await callableCampaignCoGM({ campaignId, memberId, coGM });
      // Logged after the awaited call, so a change that was rejected leaves no event.
      logEvent(coGM ? 'CAMPAIGN_MAKE_CO_GM' : 'CAMPAIGN_DISMISS_CO_GM');
    },
    'UserMenuOptions onGrantCoGM',
  );

const remove = ({ campaignId, memberId, name }: Member) =>
  whileLoading(
    t('client:campaign.membersList.removingFromCampaign', { name }),
    async () => {
      await callableMemberRemove({ campaignId, memberId });
      logEvent('MEMBER_REMOVED');
    },
    'UserMenuOptions onRemoveMember',
  );

/**
 * Removal cannot start without passing through here, since this dialog is the only caller of
 * remove.
 */
const confirmRemove = (member: Member) =>
  confirm({
    title: t('client:campaign.removeMember.title', { name: member.name }),
    message: t('client:campaign.removeMember.message'),
    confirmText: t('shared:common.remove'),
    destructive: true,
    // The promise is dropped on purpose with void: the dialog does not wait for the removal, which
    // shows its own progress.
    onConfirm: () => void remove(member),
  });

/** What can be done with another user, and as the campaign's owner with one of its members. */
export const useUserOptions = (userId: string, campaignId?: string): Option[] => {
  // Hides the imported t inside the hook. The helpers above run on a press, outside of rendering,
  // and so use the imported one.
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [user] = useUser(userId);
  const [campaign] = useCampaign(campaignId);
  const rights = useCampaignPermissions(campaignId);
  // False as well while the campaign has not loaded or has no co-GMs.
  const isCoGM = !!campaign?.coGMs?.[userId];
  const options: Option[] = [
    {
      title: t('client:report.reportUserProfile'),
      icon: 'flag-outline',
      onPress: () => navigation.navigate('REPORT_CONTENT', { context: REPORT_CONTEXTS.USER, userId }),
    },
    {
      title: t('client:contextActions.viewUserProfile'),
      icon: 'person-outline',
      onPress: () =>
        navigation.navigate('USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId } }),
    },
  ];
  // Without a campaign only the two general options remain. The hooks above have run all the same,
  // with an undefined id, which keeps their order stable.
  if (!campaignId) return options;
  const member = { campaignId, memberId: userId, name: getUserName(userId, user) };
  // The owner is left out, so nobody is offered to make the owner a co-GM, whatever their rights.
  if (rights[ACTIONS.CAMPAIGN.EDIT_CO_GM] && campaign?.owner !== userId) {
    options.push({
      title: t(`client:campaign.membersList.${isCoGM ? 'revokeCoGM' : 'grantCoGM'}`),
      icon: isCoGM ? 'shield-off-outline' : 'shield-outline',
      // For a present co-GM this sends false and for anybody else true, matching the title and
      // icon chosen above.
      onPress: () => void changeCoGM(member, !isCoGM),
    });
  }
  if (rights[ACTIONS.CAMPAIGN.REMOVE_MEMBER]) {
    options.push({
      title: t('client:campaign.membersList.removeFromCampaign'),
      icon: 'person-delete-outline',
      status: 'danger',
      onPress: () => confirmRemove(member),
    });
  }
  return options;
};
