import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useBackgroundWork } from '../../app/navigation/backgroundWork';
import { CHAT_STATUS, CHAT_TYPES } from '../../core/chatEnums';
import { DRAWER_WIDTH } from '../../core/layout';
import { type Chat, deviceDb, fsChats, useChatUnreadCount } from '../../data/app';
import { DIRECTION } from '../../data/db/vocabulary';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { markAllAsRead } from '../../messaging/messages/readPositions';
import {
  BadgeCounter,
  Button,
  FlatList,
  ListItem,
  Spinner,
  Text,
  useIsLargeScreen,
  View,
} from '../../ui/kit';
import { LiveChat } from './LiveChat';

const newestFirst = fsChats.orderBy('lastActivityAt', DIRECTION.DESCENDING);

const nameOf = (value: number, names: Record<string, number>) =>
  Object.keys(names)
    .find(name => names[name] === value)
    ?.toLowerCase()
    .replaceAll('_', ' ') ?? String(value);

interface ChatRowProps {
  chat: Chat;
  selected: boolean;
  onPress: () => void;
}

function ChatRow({ chat, selected, onPress }: ChatRowProps) {
  const [unread] = useChatUnreadCount(chat.key);
  const name = chat.name ?? chat.key;
  return (
    <ListItem
      accessibilityRole="button"
      accessibilityLabel={`${name}, ${unread} unread`}
      title={name}
      titleNumberOfLines={1}
      description={`${nameOf(chat.type, CHAT_TYPES)}, ${nameOf(chat.status, CHAT_STATUS)}`}
      right={<BadgeCounter counter={unread} />}
      selected={selected}
      onPress={onPress}
    />
  );
}

export function Chats() {
  useBackgroundWork();
  const isChatListLoading = useLoadingChatList();
  const [chats = [], { loading }] = deviceDb.useCollectionLocal<Chat>(newestFirst);
  const [chatId, setChatId] = useState<string>();
  const isLarge = useIsLargeScreen();
  const shown = chats.find(({ key }) => key === chatId);

  const list = (
    <View level="2" style={isLarge ? layout.side : layout.fill}>
      <View row align="center" justify="space-between" p={12}>
        <Text category="s1" accessibilityRole="header">
          Chats
        </Text>
        <Button size="small" appearance="ghost" onPress={() => void markAllAsRead()}>
          Mark all as read
        </Button>
      </View>
      {isChatListLoading && <Spinner />}
      <FlatList
        flex
        data={chats}
        extraData={chatId}
        renderItem={({ item }) => (
          <ChatRow chat={item} selected={item.key === chatId} onPress={() => setChatId(item.key)} />
        )}
        ListEmptyComponent={
          loading || isChatListLoading ? null : (
            <Text appearance="hint" m={12}>
              No chats yet. A campaign that this user is a member of shows here at once.
            </Text>
          )
        }
      />
    </View>
  );
  if (!isLarge) return shown ? <LiveChat chat={shown} onClose={() => setChatId(undefined)} /> : list;
  return (
    <View flex row>
      {list}
      {shown && <LiveChat key={shown.key} chat={shown} />}
    </View>
  );
}

const layout = StyleSheet.create({ side: { width: DRAWER_WIDTH }, fill: { flex: 1 } });
