import { FlatList, Screen } from '../../ui/kit';
import { NewsItem } from './NewsItem';
import { useNews } from './useNews';

/** What the last versions of the app have brought. */
export const WhatsNew = () => (
  <Screen>
    <FlatList
      flex
      data={useNews()}
      keyExtractor={({ version }) => version}
      renderItem={({ item, index }) => <NewsItem item={item} isNew={index === 0} />}
      contentContainerStyle={{ padding: 15, paddingTop: 8 }}
    />
  </Screen>
);
