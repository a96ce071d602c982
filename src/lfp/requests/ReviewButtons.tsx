/*
 * Draws round buttons to reject or accept a request and, if wanted, one for more. It only reports
 * the choice, as false or true through `onReview`; sending is up to the caller.
 */
import { StyleSheet } from 'react-native';
import { getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Icon, TouchableOpacity, useTheme, View } from '../../ui/kit';
import type { KitViewProps } from '../../ui/kit/View';

interface Props extends Omit<KitViewProps, 'children'> {
  /** Who asks, whom the names of the buttons hold: by ear nothing else tells one request's from the next. */
  userId?: string;
  /**
   * Holds for the button for more as well, not just for the answers.
   */
  disabled?: boolean;
  onReview: (accept: boolean) => void;
  /** Without it there is no button for more. */
  onMore?: () => void;
}

export function ReviewButtons({ userId, disabled, onReview, onMore, style, ...rest }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [user] = useUser(userId);
  const userName = getUserName(userId, user);
  // A plain function that returns elements, not a component: defined anew at each render, a
  // component would be mounted anew each time too. `name` picks the translated label, to which the
  // user's name is added.
  const draw = (
    name: 'more' | 'reject' | 'accept',
    icon: string,
    color: string,
    onPress: () => void,
    hasRing = true,
  ) => {
    // Icon and ring share one colour, so both turn grey together when disabled.
    const ink = disabled ? theme.textDisabledColor : color;
    return (
      <TouchableOpacity
        accessibilityLabel={`${t(`client:lookingForPlayers.askedToJoin.${name}`)}: ${userName}`}
        disabled={disabled}
        onPress={onPress}
        style={[layout.button, hasRing && { borderWidth: 1, borderColor: ink }]}
      >
        <Icon name={icon} size={22} fill={ink} />
      </TouchableOpacity>
    );
  };
  return (
    <View row {...rest} style={[layout.row, style]}>
      {onMore && draw('more', 'more-horizontal-outline', theme.textInfoColor, onMore, false)}
      {draw('reject', 'close-outline', theme.textDangerColor, () => onReview(false))}
      {draw('accept', 'checkmark-outline', theme.textSuccessColor, () => onReview(true))}
    </View>
  );
}

/**
 * A radius of 22 is half of 44, which makes the buttons circles.
 */
const layout = StyleSheet.create({
  row: { gap: 10 },
  button: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});
