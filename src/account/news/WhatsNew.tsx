import type { ScreenProps } from '../../core/routes';
import { FlatList, Screen } from '../../ui/kit';
import { FirstAdventure } from './FirstAdventure';
import { NewsItem } from './NewsItem';
import { useNews } from './useNews';

/** What the last versions of the app have brought. A new player, who knows none of them, finds a welcome instead. */
export const WhatsNew = ({ route: { params } }: ScreenProps<'WHATS_NEW'>) => {
  const news = useNews();
  return (
    <Screen>
      <FlatList
        flex
        // News without a button are scrolled by keys only when the list itself has the focus.
        tabIndex={0}
        data={params?.isFirst ? [] : news}
        ListHeaderComponent={params?.isFirst ? <FirstAdventure /> : null}
        keyExtractor={({ version }) => version}
        renderItem={({ item, index }) => <NewsItem item={item} isNew={index === 0} />}
        contentContainerStyle={{ padding: 15, paddingTop: 8 }}
      />
    </Screen>
  );
};
