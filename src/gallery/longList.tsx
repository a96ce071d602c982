/*
 * Scrolls ten thousand equal rows through the kit's list, to show how it copes with a long one.
 */
import { FlatList, HR, ListItem, Screen } from '../ui/kit';

/**
 * Built once, outside the component. Keys count from 0 and titles from 1, so the last row has key
 * '9999' and title 'Message 10000'.
 */
const ROWS = Array.from({ length: 10_000 }, (_, i) => ({ key: String(i), title: `Message ${i + 1}` }));
const press = () => undefined;

export default function LongList() {
  return (
    <Screen>
      <FlatList
        flex
        data={ROWS}
        renderItem={({ item }) => (
          <ListItem
            title={item.title}
            description="One of ten thousand"
            leftIcon="message-circle"
            onPress={press}
            separator={<HR />}
          />
        )}
      />
    </Screen>
  );
}
