import { memo } from 'react';
import { type Campaign, useAskingToJoin, useCampaign, useLookingForPlayers } from '../../data/app';
import { useTheme } from '../theme/ThemeProvider';
import { Avatar, type AvatarProps } from './Avatar';

interface Named {
  name?: string;
  avatarUrl?: string;
}

/** On a ground that stands out in either theme. */
function RecordAvatar({ record, ...rest }: AvatarProps & { record?: Named }) {
  const theme = useTheme();
  return (
    <Avatar
      title={record?.name}
      source={record?.avatarUrl}
      color={theme.textBasicColor}
      textColor={theme.textAlternateColor}
      {...rest}
    />
  );
}

interface AvatarCampaignProps extends AvatarProps {
  /** Instead of the live record. */
  campaign?: Pick<Campaign, 'name' | 'avatarUrl'>;
  campaignId?: string;
}

/** Of a campaign or a private chat. */
export const AvatarCampaign = memo(function AvatarCampaign({
  campaign,
  campaignId,
  ...rest
}: AvatarCampaignProps) {
  const [live] = useCampaign(campaign ? undefined : campaignId);
  return <RecordAvatar {...rest} record={campaign ?? live} />;
});
AvatarCampaign.displayName = 'AvatarCampaign';

/** Of a join request: the listing as it was when the user asked. */
export const AvatarATJ = memo(function AvatarATJ({ atjId, ...rest }: AvatarProps & { atjId?: string }) {
  const [request] = useAskingToJoin(atjId);
  return <RecordAvatar {...rest} record={request?.lfp} />;
});
AvatarATJ.displayName = 'AvatarATJ';

export const AvatarLFP = memo(function AvatarLFP({ lfpId, ...rest }: AvatarProps & { lfpId?: string }) {
  const [listing] = useLookingForPlayers(lfpId);
  return <Avatar title={listing?.name} source={listing?.avatarUrl} {...rest} />;
});
AvatarLFP.displayName = 'AvatarLFP';
