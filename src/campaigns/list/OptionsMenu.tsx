/*
 * Draws the chevron at the end of a chat's row and, through MoreOptions, the menu it opens. What
 * the menu offers comes from useChatOptions, while the parent owns whether it is visible and is
 * told of presses and dismissals. Two gradients lie beneath the chevron, the outer in the
 * background colour to cover the row's content and the inner repeating the row's tint, which
 * depends on whether the chat is the selected one.
 */
import { StyleSheet } from 'react-native';
import { ROUTE_SELECTED_CAMPAIGN, useSyncData } from '../../core/syncData';
import type { Chat } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { Icon, LinearGradient, Text, TouchableOpacity, useTheme } from '../../ui/kit';
import { MoreOptions } from '../../ui/options';
import type { ChatAvatar } from './ChatItemAvatar';
import { useChatOptions } from './useChatOptions';

interface Props extends ChatAvatar {
  chat: Chat;
  visible: boolean;
  onPress: () => void;
  onDismiss: () => void;
}

/**
 * Stops for both gradients: over a width of 88 the colour builds up across the first 52.8 and is
 * solid from there to the end.
 */
const FADE = [0, 0.6];

/** Slides in over the end of a chat's row; on phones a long press opens it. */
export function OptionsMenu({ chat, visible, onPress, onDismiss, AvatarComponent, avatarProps }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const options = useChatOptions(chat);
  const [selected] = useSyncData(ROUTE_SELECTED_CAMPAIGN);
  // Needs to be a six-digit hex colour, as 00 is appended below for its alpha: #112233 becomes
  // #11223300, the same colour fully transparent.
  const ground = theme.backgroundBasicColor3 ?? '';
  const tint = theme[selected === chat.key ? 'colorPrimaryTransparent100' : 'colorBasicTransparent100'] ?? '';
  return (
    <LinearGradient horizontal colors={[`${ground}00`, ground]} locations={FADE} style={layout.fade}>
      {/* The row's own, without which its end would be a box. */}
      <LinearGradient
        horizontal
        colors={['transparent', tint]}
        locations={FADE}
        style={[StyleSheet.absoluteFill, layout.round]}
      />
      <MoreOptions
        accessibilityLabel={`${t('shared:common.options')}: ${chat.name}`}
        visible={visible}
        onDismiss={onDismiss}
        options={options}
        HeaderComponent={
          <>
            <AvatarComponent size="small" title={chat.name} {...avatarProps} />
            <Text category="s1">{chat.name}</Text>
          </>
        }
      >
        <TouchableOpacity
          accessibilityLabel={t('shared:common.options')}
          aria-haspopup="menu"
          onPress={onPress}
          style={layout.chevron}
        >
          <Icon name="chevron-down" size={24} fill={theme.textBasicColor} />
        </TouchableOpacity>
      </MoreOptions>
    </LinearGradient>
  );
}

const layout = StyleSheet.create({
  fade: {
    width: 88,
    // Above the row's time.
    height: 40,
    marginBottom: 'auto',
    alignItems: 'flex-end',
    justifyContent: 'center',
    // Within the ring that shows the focus.
    marginTop: 4,
    marginRight: 7,
    borderRadius: 8,
  },
  round: { borderRadius: 8 },
  chevron: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
