import { useMemo } from 'react';
import { showInterstitialAd } from '../../app/ads';
import { useNavigation } from '../../core/navigation';
import { useAskingToJoin } from '../../data/app';
import { AvatarATJ } from '../../ui/avatar';
import { LFPDescription } from '../../ui/listings';
import { BaseItem } from './BaseItem';
import type { ChatItemProps } from './CampaignItem';

/** One of the user's own requests to join a campaign. */
export function AtjItem({ item }: ChatItemProps) {
  const navigation = useNavigation();
  const { key: atjId, campaignId: lfpId = '' } = item;
  const [request] = useAskingToJoin(atjId);
  const avatarProps = useMemo(() => ({ atjId }), [atjId]);
  const open = () =>
    navigation.navigate('LOOKING_FOR_PLAYERS_DETAILS_STACK', {
      screen: 'LOOKING_FOR_PLAYERS_DETAILS',
      params: { lfpId, atjId },
    });
  return (
    <BaseItem
      item={item}
      AvatarComponent={AvatarATJ}
      avatarProps={avatarProps}
      description={<LFPDescription atj={request} />}
      hideShowMoreOptions
      onPress={() => showInterstitialAd(open)}
    />
  );
}
