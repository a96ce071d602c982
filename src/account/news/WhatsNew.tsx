import type { ScreenProps } from '../../core/routes';
import { FlatList, Screen } from '../../ui/kit';
import { FirstAdventure } from './FirstAdventure';
import { NewsItem } from './NewsItem';
import { useNews } from './useNews';

/** What the last versions of the app have brought. */
export const WhatsNew = ({ route: { params } }: ScreenProps<'WHATS_NEW'>) => (
  <Screen>
    <FlatList
      flex
      // News without a button are scrolled by keys only when the list itself has the focus.
      tabIndex={0}
      data={useNews()}
      ListHeaderComponent={params?.isFirst ? <FirstAdventure /> : null}
      keyExtractor={({ version }) => version}
      renderItem={({ item, index }) => <NewsItem item={item} isNew={index === 0} />}
      contentContainerStyle={{ padding: 15, paddingTop: 8 }}
    />
  </Screen>
);
