import { useCallback, useDeferredValue, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { CHAT_SENDER_TYPES } from '../../../core/clientConstants';
import { MESSAGE_CHANGE_TYPES, MESSAGE_STATUS } from '../../../core/constants';
import { isWeb } from '../../../core/env';
import { getUserName, useUser } from '../../../data/app';
import type { LocalMessage } from '../../../data/app/records';
import { type TextKey, type Translate, useTranslation } from '../../../i18n';
import dayjs from '../../../i18n/dates';
import { getHeardText, getWords, parseMessage } from '../../../messaging/display/messageText';
import { getShownText } from '../../../messaging/display/shownText';
import { limitText } from '../../../messaging/text/escaping';
import { Icon, Text, useTheme } from '../../../ui/kit';
import { checkIsByKeys } from '../../../ui/kit/keys';
import { rowEntry } from '../../../ui/kit/walkRows';
import { type ChatMessageSender, translateRolls } from '../../../ui/message';
import { UserOnlyName } from '../../../ui/names';
import { MoreOptions } from '../../../ui/options';
import { checkIsWaiting } from '../waiting';
import { getMessageOptions } from './messageOptions';

interface Props {
  message: LocalMessage;
  sender: ChatMessageSender;
  showRollResult: boolean;
  /** The round button shows. */
  anchorVisible: boolean;
  /** The menu is open. */
  visible: boolean;
  onPress: () => void;
  onDismiss: () => void;
}

const Header = ({ sender }: Pick<Props, 'sender'>) => {
  const { t } = useTranslation();
  const { type, name, userId } = sender;
  return (
    <View style={layout.header}>
      <Text category="c2" status="info">
        {t('client:chat.message.messageActions')}
      </Text>
      <Text category="s1" numberOfLines={1}>
        {type !== CHAT_SENDER_TYPES.USER && `${name} - `}
        <UserOnlyName userId={userId} />
      </Text>
    </View>
  );
};

/** Who goes from message to message by the arrow keys hears only this; few are longer. */
const SPOKEN_LENGTH = 300;

/** What is seen beside it; that a message has arrived needs no word each time. */
const getMarks = (message: LocalMessage): TextKey[] => [
  ...(message.change === MESSAGE_CHANGE_TYPES.EDITED ? (['client:chat.message.marks.edited'] as const) : []),
  ...(checkIsWaiting(message) ? (['client:chat.message.marks.waiting'] as const) : []),
  ...(message.status === MESSAGE_STATUS.ERROR ? (['client:chat.message.errorSendingMessage'] as const) : []),
];

/** Who says it, what and when. */
const getSpoken = (message: LocalMessage, who: string, showRollResult: boolean, t: Translate) => {
  const isPicture = !!message.image || !!message.media;
  const text = isPicture ? t('shared:common.picture') : getHeardText(getShownText(message, t));
  const words = limitText(getWords(parseMessage(translateRolls(text, t)), showRollResult), SPOKEN_LENGTH);
  const time = dayjs(message.sTime).format('LT');
  return [`${who}: ${words}`, time, ...getMarks(message).map(mark => t(mark))].join(', ');
};

/** Whose message it is for: who reads the page has just heard the rest. The keys lead here alone, and then it tells all. */
const useName = ({ message, sender: { name, userId }, showRollResult }: Props, hasFocus: boolean) => {
  const { t } = useTranslation();
  const [user] = useUser(userId);
  const who = name ?? getUserName(userId, user);
  return `${hasFocus ? getSpoken(message, who, showRollResult, t) : who}, ${t('client:chat.message.messageActions')}`;
};

/** What can be done with a message, and the round button beside it that opens this. Nobody sees it before the message. */
export const ChatMessageOptions = (props: Props) => useDeferredValue(true, false) && <Options {...props} />;

function Options(props: Props) {
  const { message, sender, anchorVisible, visible, onPress, onDismiss } = props;
  const { t } = useTranslation();
  const [hasFocus, setFocus] = useState(false);
  const name = useName(props, hasFocus);
  // A chat shows many messages, and only a few of their menus are ever opened.
  const [wasOpened, setOpened] = useState(visible);
  if (visible && !wasOpened) setOpened(true);
  const getOptions = useCallback(() => getMessageOptions(message, t), [message, t]);
  const { sameUser } = sender;
  const isSeen = anchorVisible || hasFocus;
  return (
    <View style={[layout.place, sameUser ? layout.left : layout.right]}>
      {isWeb && (
        <Pressable
          accessibilityRole="button"
          {...rowEntry}
          accessibilityLabel={name}
          aria-haspopup="menu"
          onPress={onPress}
          onFocus={event => setFocus(checkIsByKeys(event))}
          onBlur={() => setFocus(false)}
          style={[layout.button, !isSeen && layout.unseen]}
        >
          {isSeen && <Face />}
        </Pressable>
      )}
      {wasOpened && (
        <MoreOptions
          accessibilityLabel={t('client:chat.message.messageActions')}
          visible={visible}
          onDismiss={onDismiss}
          getOptions={getOptions}
          HeaderComponent={<Header sender={sender} />}
          isLarge
          warning={sameUser && message.origText ? t('client:chat.message.editPermissionWarning') : undefined}
          popoverPlacement={sameUser ? 'bottom start' : 'bottom end'}
          style={layout.anchor}
        >
          <View style={layout.button} />
        </MoreOptions>
      )}
    </View>
  );
}

function Face() {
  const theme = useTheme();
  return (
    <View style={[layout.button, layout.face, { backgroundColor: theme.backgroundBasicColor1 }]}>
      <Icon name="more-horizontal" size={20} fill={theme.textBasicColor} />
    </View>
  );
}

const SIZE = 32;

const layout = StyleSheet.create({
  place: { position: 'absolute', top: '50%', marginTop: -SIZE / 2 },
  left: { left: -50 },
  right: { right: -50 },
  button: { width: SIZE, height: SIZE, borderRadius: SIZE / 2 },
  face: { alignItems: 'center', justifyContent: 'center', boxShadow: '0 1px 4px rgba(0, 0, 0, 0.2)' },
  // A finger beside a message means nothing.
  unseen: { pointerEvents: 'none' },
  header: { flex: 1 },
  anchor: { position: 'absolute', pointerEvents: 'none' },
});
