/*
 * Shows a list of ten thousand made-up messages whose rows do nothing when pressed.
 */
import { FlatList, HR, ListItem } from '../kit';

/**
 * Made once at load; the first row has key "0" and title "Message 1".
 */
const ROWS = Array.from({ length: 10_000 }, (_, i) => ({ key: String(i), title: `Message ${i + 1}` }));
const press = () => undefined;

export default function LongList() {
  return (
    <FlatList
      flex
      data={ROWS}
      renderItem={({ item }) => (
        <ListItem
          title={item.title}
          description="Ten thousand rows, of which the page holds what is near"
          leftIcon="message-circle"
          onPress={press}
          separator={<HR />}
        />
      )}
    />
  );
}
