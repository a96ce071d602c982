/*
 * Draws the row of tools for the chat list: a text search, a button that opens the filter panel,
 * and one that runs markAllAsRead. Search and panel share the filter state of useChatFilters, so
 * neither passes values through the parent. The search hands its text straight to that state,
 * while the panel keeps a draft until it is applied. The loading flag goes to the filter button
 * alone.
 */
import { memo, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { markAllAsRead } from '../../messaging/messages/readPositions';
import { useMessagesUnreadCount } from '../../messaging/messages/useMessagesUnreadCount';
import { FiltersButton } from '../../ui/FiltersButton';
import { Button, Search, View } from '../../ui/kit';
import { FilterPanel } from './FilterPanel';
import { countFilters, useChatFilters, useChatFiltersProperty } from './filters';

function TextSearch() {
  const { t } = useTranslation();
  const [name, setName] = useChatFiltersProperty('name');
  return <Search of={t('client:chatList.title')} value={name} onChangeText={setName} />;
}

function FilterButton({ loading }: { loading: boolean }) {
  // Reads the stored filters, so the count stays as it was while choices are being made in the
  // open panel. The searched name is not part of it.
  const [filters] = useChatFilters();
  const [isOpen, setOpen] = useState(false);
  return (
    <FilterPanel
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      anchor={() => (
        <FiltersButton
          count={countFilters(filters)}
          size="small"
          loading={loading}
          aria-haspopup="dialog"
          onPress={() => setOpen(true)}
          style={layout.button}
        />
      )}
    />
  );
}

function MarkAllAsRead() {
  const { t } = useTranslation();
  const [unread] = useMessagesUnreadCount();
  // While the call is pending this shows the spinner and also disables the button, so a second
  // press cannot start another run.
  const [isRunning, setRunning] = useState(false);
  const run = async () => {
    setRunning(true);
    await markAllAsRead();
    setRunning(false);
  };
  return (
    <Button
      size="small"
      appearance="ghost"
      status="info"
      icon="done-all"
      loading={isRunning}
      disabled={!unread || isRunning}
      accessibilityLabel={t('client:chatList.markAllAsRead')}
      onPress={() => void run()}
      style={layout.button}
    />
  );
}

export const ChatListFilters = memo(({ loading }: { loading: boolean }) => (
  <View row align="center" style={layout.tools}>
    <View flex>
      <TextSearch />
    </View>
    <FilterButton loading={loading} />
    <MarkAllAsRead />
  </View>
));
ChatListFilters.displayName = 'ChatListFilters';

const layout = StyleSheet.create({
  tools: { paddingHorizontal: 10, paddingVertical: 8, gap: 6 },
  button: { width: 40, paddingHorizontal: 0 },
});
