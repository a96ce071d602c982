import { memo } from 'react';
import { type ImageSourcePropType, StyleSheet } from 'react-native';
import { MAX_VALUES } from '../../core/constants';
import { useTranslation } from '../../i18n';
import { Icon } from '../kit/Icon';
import { Image } from '../kit/Image';
import { IN_FRAME, Text } from '../kit/Text';
import { type KitViewProps, View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';

export interface LFPBadgeProps extends Omit<KitViewProps, 'children'> {
  icon?: string;
  iconPack?: string;
  source?: ImageSourcePropType;
  /** Of the picture, when it is not the ink. */
  tintColor?: string;
  color?: string;
  /** Of icon and text, on a ground that does not carry white. */
  ink?: string;
  children?: string;
}

/** A small tile that says one thing about a listing. */
export const LFPBadge = memo(function LFPBadge({
  icon,
  iconPack,
  source,
  tintColor,
  color,
  ink,
  style,
  children,
  ...rest
}: LFPBadgeProps) {
  const theme = useTheme();
  // White cannot be read on the coral that a tile has unless told otherwise.
  const mark = ink ?? (color ? theme.colorBasic100 : theme.colorBasic1100);
  return (
    <View
      row
      center
      {...rest}
      style={[layout.tile, { backgroundColor: color ?? theme.colorSecondary500 }, style]}
    >
      {!!icon && <Icon name={icon} pack={iconPack} size={16} fill={mark} />}
      {!!source && <Image source={source} size={16} tintColor={tintColor ?? mark} />}
      {!!children && (
        <Text {...IN_FRAME} category="c2" color={mark} style={layout.text}>
          {children}
        </Text>
      )}
    </View>
  );
});
LFPBadge.displayName = 'LFPBadge';

/** The owner does not count among the slots. */
export const getCapacity = (playerSlots: unknown) => {
  const slots = Number(playerSlots);
  return slots ? slots + 1 : MAX_VALUES.MEMBERS_PER_CAMPAIGN;
};

interface SlotsProps extends LFPBadgeProps {
  /** A letter where no campaign stands behind it. */
  membersCount?: number | string;
  playerSlots?: number | string | null;
  iconOnly?: boolean;
}

export const LFPBadgePlayerSlots = memo(function LFPBadgePlayerSlots({
  membersCount = 1,
  playerSlots,
  iconOnly,
  ...rest
}: SlotsProps) {
  const { t } = useTranslation();
  if (iconOnly) return <LFPBadge icon="people" {...rest} />;
  const taken = `${membersCount}/${getCapacity(playerSlots)}`;
  return (
    <LFPBadge
      icon="people"
      role="img"
      aria-label={`${t('client:lookingForPlayers.fields.slotsTaken')}: ${taken}`}
      {...rest}
    >
      {taken}
    </LFPBadge>
  );
});
LFPBadgePlayerSlots.displayName = 'LFPBadgePlayerSlots';

const layout = StyleSheet.create({
  tile: { minWidth: 28, height: 26, paddingHorizontal: 6, borderRadius: 8, gap: 5 },
  text: { fontVariant: ['tabular-nums'], letterSpacing: 0.2 },
});
