/*
 * Lists the blocked contacts of this device and chooses between loading, empty and filled. The
 * contacts come from a local query, while the loading state of the chat list tells whether more
 * may still arrive. Each row gets the contact's key as its user id.
 */
import { useTranslation } from '../../i18n';
import { useLoadingChatList } from '../../messaging/loaders/loadingChatList';
import { DataHandlerView } from '../../ui/data-handler';
import { FlatList, Screen } from '../../ui/kit';
import { BlockedUserItem } from './BlockedUserItem';
import { useUsersContactsBlocked } from './useUsersContactsBlocked';

export function BlockedUsersList() {
  const { t } = useTranslation();
  const [contacts, meta] = useUsersContactsBlocked();
  // With no contacts and the chat list still loading, the empty text would be premature, so
  // loading is shown. With three contacts known, they appear at once, even if others may follow.
  const isLoading = useLoadingChatList() && !contacts?.length;
  return (
    <Screen>
      <DataHandlerView
        data={contacts}
        meta={isLoading ? { loading: true } : meta}
        alwaysShowLoading={isLoading}
        customProps={{
          emptyTitle: t('client:settings.blockedUsers.emptyTitle'),
          emptyText: t('client:settings.blockedUsers.emptyText'),
        }}
      >
        <FlatList
          flex
          data={contacts}
          keyExtractor={({ key }) => key}
          renderItem={({ item }) => <BlockedUserItem userId={item.key} blockedAt={item._savedAt} />}
          contentContainerStyle={{ paddingVertical: 4 }}
        />
      </DataHandlerView>
    </Screen>
  );
}
