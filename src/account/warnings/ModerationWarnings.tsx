/*
 * Lists the moderators' decisions page by page and lets the user mark them all as read. The list
 * does not follow changes by itself, so whatever should bring newer data goes through `refresh`:
 * the button in the header, pulling the list down, the retry after an error and the marking.
 * Reaching the end of the list calls `loadMore` instead.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSaveHeader } from '../../app/navigation/headerOptions';
import { callableUserMarkAllActivityRead } from '../../core/callables';
import { unknownError } from '../../core/errors';
import { useTranslation } from '../../i18n';
import { DataHandlerView } from '../../ui/data-handler';
import { Button, List, RefreshControl, Screen, View } from '../../ui/kit';
import { ModerationWarningItem } from './ModerationWarningItem';
import { useUserPaginatedActivities } from './useUserPaginatedActivities';

const ignore = () => undefined; // `error` tells of it

/** What the moderators have told the user; nothing counts as read before the user says so. */
export function ModerationWarnings() {
  const { t } = useTranslation();
  const [activities, meta] = useUserPaginatedActivities();
  // Covers the call to the server and the reading after it, so the button stays locked until the
  // fresh list is there.
  const [isMarking, setMarking] = useState(false);
  const { loading, loadingMore, loadMore, refresh } = meta;
  const readAgain = () => void refresh().catch(ignore);
  useSaveHeader({
    noLabel: true,
    icon: 'refresh-outline',
    status: 'basic',
    appearance: 'ghost',
    accessibilityLabel: t('client:lookingForPlayers.list.refresh'),
    saving: loading,
    onSave: readAgain,
  });

  // The order matters: the server marks first, and then the list is read again. Without the second
  // step the loaded items would keep their old `unread` flags, and the button would stay.
  const markAsRead = async () => {
    setMarking(true);
    try {
      await callableUserMarkAllActivityRead();
      await refresh();
    } catch (error) {
      // A failed `refresh` lands here as well, even when the marking itself has succeeded.
      unknownError(error, 'ModerationWarnings onMarkAsRead');
    } finally {
      // This runs after a failure too; otherwise the button would stay disabled and nobody could
      // try again.
      setMarking(false);
    }
  };
  // The button appears while at least one loaded item is unread; unread ones on pages still to
  // come do not bring it up. The spinner for pulling leaves out `loadingMore`, so that fetching
  // the next page does not look like a refresh.
  return (
    <Screen>
      <DataHandlerView
        data={activities}
        meta={meta}
        alwaysShowLoading={activities.length === 0}
        refetch={meta.error ? readAgain : undefined}
        customProps={{
          emptyTitle: t('client:moderationWarnings.emptyTitle'),
          emptyText: t('client:moderationWarnings.emptyText'),
        }}
      >
        <List
          flex
          data={activities}
          keyExtractor={({ key }) => key}
          renderItem={({ item }) => <ModerationWarningItem item={item} />}
          refreshControl={<RefreshControl refreshing={loading && !loadingMore} onRefresh={readAgain} />}
          loadingMore={loadingMore}
          onEndReached={() => void loadMore().catch(ignore)}
        />
        {activities.some(({ unread }) => unread) && (
          <View align="center" p={12}>
            <Button
              size="tiny"
              status="info"
              icon="done-all-outline"
              loading={isMarking}
              disabled={isMarking}
              onPress={() => void markAsRead()}
              style={layout.mark}
            >
              {t('client:moderationWarnings.markAsRead')}
            </Button>
          </View>
        )}
      </DataHandlerView>
    </Screen>
  );
}

const layout = StyleSheet.create({ mark: { minHeight: 32, paddingHorizontal: 16 } });
