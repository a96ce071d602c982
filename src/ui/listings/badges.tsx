import { memo } from 'react';
import beginner from '../../../common/assets/images/lfp/beginner.png';
import erp from '../../../common/assets/images/lfp/erp.png';
import mature from '../../../common/assets/images/lfp/mature.png';
import type { LfpType } from '../../core/constants';
import { LFP_ICONS_PROPS } from '../../core/layout';
import { useTranslation } from '../../i18n';
import { useTheme } from '../theme/ThemeProvider';
import { LFPBadge, type LFPBadgeProps } from './LFPBadge';

/** A tile without words needs its meaning for those who do not see it. */
const spoken = (label: string) => ({ role: 'img', 'aria-label': label }) as const;

export const LFPBadgeNewPlayers = memo(function LFPBadgeNewPlayers(props: LFPBadgeProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  return (
    <LFPBadge
      source={beginner}
      color={theme.colorWarning400}
      ink={theme.colorBasic1100}
      {...spoken(t('client:lookingForPlayers.fields.beginnersWelcome'))}
      {...props}
    />
  );
});
LFPBadgeNewPlayers.displayName = 'LFPBadgeNewPlayers';

export const LFPBadgeMature = memo(function LFPBadgeMature(props: LFPBadgeProps) {
  const theme = useTheme();
  const { t } = useTranslation();
  return (
    <LFPBadge
      source={mature}
      tintColor={theme.textAlternateColor}
      color={theme.backgroundAlternativeColor1}
      {...spoken(t('client:lookingForPlayers.fields.matureDarkSensitive'))}
      {...props}
    />
  );
});
LFPBadgeMature.displayName = 'LFPBadgeMature';

export const LFPBadgeTimezone = memo(function LFPBadgeTimezone(props: LFPBadgeProps) {
  return <LFPBadge icon="globe" color={useTheme().colorSuccess800} {...props} />;
});
LFPBadgeTimezone.displayName = 'LFPBadgeTimezone';

export const LFPBadgeLanguage = memo(function LFPBadgeLanguage(props: LFPBadgeProps) {
  const { colorInfo500 } = useTheme();
  return <LFPBadge icon="translate" iconPack="MaterialCommunityIcons" color={colorInfo500} {...props} />;
});
LFPBadgeLanguage.displayName = 'LFPBadgeLanguage';

export const LFPBadgeEnabledAt = memo(function LFPBadgeEnabledAt(props: LFPBadgeProps) {
  return <LFPBadge icon="clock-outline" color={useTheme().colorDanger600} {...props} />;
});
LFPBadgeEnabledAt.displayName = 'LFPBadgeEnabledAt';

/** A later version of the server may know types that this one does not. */
export const getTypeLook = (type: LfpType | undefined) =>
  type && Object.hasOwn(LFP_ICONS_PROPS, type) ? LFP_ICONS_PROPS[type] : undefined;

export const LFPBadgeType = memo(function LFPBadgeType({
  type,
  ...props
}: LFPBadgeProps & { type?: LfpType }) {
  useTheme(); // the look's colours are those of the theme
  const { t } = useTranslation();
  const look = getTypeLook(type);
  return (
    <LFPBadge
      icon={look?.icon}
      source={look?.image && erp}
      color={look?.color}
      {...(type && look && !props.children && spoken(t(`client:lookingForPlayers.types.${type}`)))}
      {...props}
    />
  );
});
LFPBadgeType.displayName = 'LFPBadgeType';
