import { useDeferredValue, useState } from 'react';
import { StyleSheet } from 'react-native';
import emptyChats from '../../../common/assets/images/empty/chats.png';
import type { ChatFilters } from '../../core/sharedValues';
import { ROUTE_SELECTED_CAMPAIGN, useSyncData } from '../../core/syncData';
import { useTranslation } from '../../i18n';
import { useChatList } from '../../messaging/chats/useChatList';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, RowWalk } from '../../ui/kit';
import { useFoundAloud } from '../../ui/useFoundAloud';
import { useLasting } from '../../ui/useLasting';
import { ChatShapes } from '../RowShapes';
import { ChatItem } from './ChatItem';
import { ChatListFilters } from './ChatListFilters';
import { countFilters, useChatFilters } from './filters';

/** A new filter draws all of these rows anew, and each of them is a small screen of its own. */
const WINDOW = { initialNumToRender: 8, windowSize: 2 };

/** A new filter is answered within a few of them: the rows of before stay so long. */
const PATIENCE_MS = 300;

/** Whether the device held chats when the list was opened: they do not wait for what the server has to tell of them. */
const useHeldChats = (isRead: boolean, chats: readonly unknown[]) => {
  const [isHolding, setHolding] = useState<boolean>();
  if (isRead && isHolding === undefined) setHolding(chats.length > 0);
  return !!isHolding;
};

/** Only who sees all chats and has none is told to begin with one. */
const getEmptyTexts = (filters: ChatFilters) => {
  if (filters.name) {
    return [
      'client:template.listSelector.notFoundTitle',
      'client:template.listSelector.notFoundText',
    ] as const;
  }
  const text = countFilters(filters)
    ? 'client:lookingForPlayers.list.emptyText'
    : 'client:chatList.emptyText';
  return ['client:chatList.emptyTitle', text] as const;
};

/** All chats of the user, the liveliest first. */
export function ChatList({ loadingChatList }: { loadingChatList: boolean }) {
  const { t } = useTranslation();
  const [filters] = useChatFilters();
  const [selected] = useSyncData(ROUTE_SELECTED_CAMPAIGN);
  const list = useChatList(filters);
  const listBesideChat = useDeferredValue(list);
  const [chats, { loading, error }] = selected ? listBesideChat : list;
  const isSlow = useLasting(loading, PATIENCE_MS);
  const isReading = isSlow || (loading && !chats.length);
  useFoundAloud(filters.name, isReading ? undefined : chats.length);
  const isHolding = useHeldChats(!loading, chats);
  const [emptyTitle, emptyText] = getEmptyTexts(filters);
  return (
    <>
      <ChatListFilters loading={isReading || loadingChatList} />
      <DataHandlerView
        data={chats}
        meta={{ loading: isReading || (loadingChatList && !isHolding), error }}
        alwaysShowLoading
        loadingView={ChatShapes}
        customProps={{
          emptyDrawing: emptyChats,
          emptyTitle: t(emptyTitle),
          emptyText: t(emptyText),
        }}
      >
        <RowWalk name={t('client:chatList.title')}>
          <FlatList
            flex
            data={chats}
            keyExtractor={({ key }) => key}
            renderItem={({ item }) => <ChatItem item={item} />}
            {...WINDOW}
            contentContainerStyle={layout.rows}
          />
        </RowWalk>
      </DataHandlerView>
    </>
  );
}

const layout = StyleSheet.create({ rows: { paddingBottom: 8 } });
