/*
 * Draws the line above the first bubble of a run: a coloured plate with the speaker's name, the
 * time, and the portrait laid over the plate's outer corner. The viewer's own messages get the
 * same parts mirrored. A press leads to the speaker where `checkCanOpenSpeaker` allows it;
 * otherwise the line answers to a long press alone, which the bubble passes in so that head and
 * body react alike.
 */
import { StyleSheet } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../core/clientConstants';
import { isWeb } from '../../core/env';
import { useCampaign } from '../../data/app';
import type { LocalMessage } from '../../data/app/records';
import dayjs from '../../i18n/dates';
import { Text, TouchableOpacity, useTheme, View } from '../../ui/kit';
import type { ChatMessageSender } from '../../ui/message';
import { UserOnlyName } from '../../ui/names';
import {
  BUBBLE_HEADER_MARGIN_TOP,
  BUBBLE_HEADER_PADDING_TOP,
  BUBBLE_NAME_PADDING_BOTTOM,
  BUBBLE_NAME_PADDING_TOP,
} from './bubbleSizes';
import { checkCanOpenSpeaker, messageHeaderNavigation } from './messageHeaderNavigation';
import type { Plate } from './plate';
import { SenderAvatar } from './SenderAvatar';

interface Props {
  message: LocalMessage;
  sender: ChatMessageSender;
  plate: Plate;
  /**
   * Matters just for others' messages under a name that is not a user's: there the player's name
   * follows the speaker's after a dash.
   */
  hidePlayerNameOnChat: boolean;
  onLongPress: () => void;
}

/** The head of a run: the speaker's name with the portrait on its corner, and the time beside it. */
export function BubbleHeader({ message, sender, plate, hidePlayerNameOnChat, onLongPress }: Props) {
  const theme = useTheme();
  const { type, name, userId, sameUser } = sender;
  // A user's name is looked up by id in `UserOnlyName`; any other speaker goes by the name that
  // `sender` carries.
  const isUser = type === CHAT_SENDER_TYPES.USER;
  const [campaign] = useCampaign(message.campaignId);
  // Depends on the campaign's record as well as the message, so the same head can gain or lose its
  // press when the campaign changes.
  const canOpen = checkCanOpenSpeaker(campaign, message.character);
  // The portrait comes last so that it is painted over the plate. It is positioned absolutely, so
  // `row-reverse` swaps just plate and time, and the portrait needs its own side from `atLeft` or
  // `atRight`.
  return (
    <TouchableOpacity
      {...(canOpen ? { onPress: () => messageHeaderNavigation(message) } : HOLDS)}
      onLongPress={onLongPress}
      style={[layout.head, sameUser && layout.mirrored, isWeb && !canOpen && layout.held]}
    >
      <View
        style={[
          layout.plate,
          { backgroundColor: plate.ground },
          sameUser ? layout.ownPlate : layout.othersPlate,
        ]}
      >
        {isUser ? (
          <UserOnlyName userId={userId} category="s2" color={plate.ink} numberOfLines={1} />
        ) : (
          <Text category="s2" color={plate.ink} numberOfLines={1}>
            {name}
            {!hidePlayerNameOnChat && !sameUser && (
              <Text category="c1">
                {' - '}
                <UserOnlyName userId={userId} />
              </Text>
            )}
          </Text>
        )}
      </View>
      <Text category="c1" appearance="hint" numberOfLines={1} style={layout.time}>
        {dayjs(message.sTime).format('LT')}
      </Text>
      <View
        style={[
          layout.portrait,
          { backgroundColor: theme.backgroundBasicColor2 },
          sameUser ? layout.atRight : layout.atLeft,
        ]}
      >
        <SenderAvatar sender={sender} campaignId={message.campaignId} />
      </View>
    </TouchableOpacity>
  );
}

/** A finger can still hold it; for everybody else it is no button. */
const HOLDS = { accessible: false, accessibilityRole: 'none', focusable: false, activeOpacity: 1 } as const;

/**
 * The plate's 40 on the portrait's side keeps the name clear of it: the portrait starts 8 outside
 * the head, so 48 lie between its outer edge and the first letter. A larger portrait needs a
 * larger padding in both `othersPlate` and `ownPlate`.
 */
const layout = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: BUBBLE_HEADER_MARGIN_TOP,
    paddingTop: BUBBLE_HEADER_PADDING_TOP,
    // The portrait reaches over the body.
    zIndex: 1,
  },
  mirrored: { flexDirection: 'row-reverse' },
  // Holding must not mark a word.
  held: { userSelect: 'none', cursor: 'auto' },
  plate: {
    flexShrink: 1,
    paddingTop: BUBBLE_NAME_PADDING_TOP,
    paddingBottom: BUBBLE_NAME_PADDING_BOTTOM,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
  },
  othersPlate: { paddingLeft: 40, paddingRight: 12 },
  ownPlate: { paddingRight: 40, paddingLeft: 12 },
  time: { flexShrink: 0, marginHorizontal: 8, fontVariant: ['tabular-nums'] },
  portrait: { position: 'absolute', top: -2, padding: 2, borderRadius: 30 },
  atLeft: { left: -8 },
  atRight: { right: -8 },
});
