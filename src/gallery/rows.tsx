/*
 * Lays out list rows in their many states, then a search field over a horizontal list, a list that
 * is loading more, and counter badges. Nearly everything is fixed data, and presses do nothing.
 * The one piece of state counts long presses, so that a row can show on itself that the gesture
 * arrived.
 */
import { useState } from 'react';
import {
  BadgeCounter,
  Button,
  Checkbox,
  HorizontalList,
  HR,
  Icon,
  List,
  ListItem,
  ListSearchInput,
  Text,
  View,
} from '../ui/kit';
import { Page, Section } from './parts';

/**
 * Gives 'Portrait 1' to 'Portrait 12'. The horizontal list takes all of them, the list that loads
 * more only the first three.
 */
const FACES = Array.from({ length: 12 }, (_, i) => `Portrait ${i + 1}`);
/**
 * Does nothing, but its presence matters: the rows that receive it have a press handler, while the
 * row titled Plain gets none and describes itself as not touchable.
 */
const press = () => undefined;

/**
 * The values sit around the limits on purpose of comparison: with a max of 99, the counters 120
 * and 100 lie above it and 42 below, and 100 is the first value past it. The counter 0 is followed
 * by a text saying that nothing is shown for it, so a badge appearing there means that
 * BadgeCounter has changed. The very long title and the description held to one line do the same
 * for wrapping and cutting off. The horizontal list stands in a row 90 high, which bounds its
 * height.
 */
export default function Rows() {
  // Goes up by one with each long press on the row titled Press long; an ordinary press there
  // leaves it alone.
  const [lifted, setLifted] = useState(0);
  return (
    <Page>
      <Section title="Rows" column>
        <View>
          <ListItem title="Plain" description="Not touchable" />
          <ListItem
            title="The Sunken Crown"
            description="Mira: I hold the torch over the edge and count the steps that I can see before the dark takes them."
            descriptionNumberOfLines={1}
            leftIcon="map"
            right={<BadgeCounter counter={120} max={99} />}
            onPress={press}
            separator={<HR />}
          />
          <ListItem
            title="Selected"
            leftIcon="person"
            rightArrow
            selected
            onPress={press}
            separator={<HR />}
          />
          <ListItem title="Disabled" leftIcon="lock" disabled onPress={press} separator={<HR />} />
          <ListItem
            title="Menu under the pointer"
            description="Or while the focus is in the row"
            leftIcon="message-circle"
            onPress={press}
            HoverMenuComponent={
              <View row level="1">
                <Button size="small" appearance="ghost" icon="edit-2-outline" accessibilityLabel="Edit" />
                <Button size="small" appearance="ghost" icon="copy-outline" accessibilityLabel="Copy" />
              </View>
            }
            separator={<HR />}
          />
          <ListItem
            title="Press long"
            description={`Lifted ${lifted} times`}
            leftIcon="move"
            onPress={press}
            onLongPress={() => setLifted(lifted + 1)}
            separator={<HR />}
          />
          <ListItem
            title="A title that goes on for longer than anybody would have thought when the row was drawn up for the first time"
            left={<Icon name="star" style={{ marginRight: 10 }} />}
            right={<Checkbox checked accessibilityLabel="Chosen" />}
            onPress={press}
          />
        </View>
      </Section>
      <Section title="Search and a horizontal list" column>
        <ListSearchInput onChange={press} />
        <View row style={{ height: 90 }}>
          <HorizontalList
            data={FACES}
            renderItem={({ item }) => (
              <View center level="1" m={8} style={{ width: 120, borderRadius: 8 }}>
                <Text category="s2">{item}</Text>
              </View>
            )}
          />
        </View>
      </Section>
      <Section title="More rows on their way" column>
        <List
          loadingMore
          data={FACES.slice(0, 3)}
          renderItem={({ item }) => <ListItem title={item} leftIcon="person" />}
        />
      </Section>
      <Section title="Badges">
        <BadgeCounter counter={3} />
        <BadgeCounter counter={42} max={99} />
        <BadgeCounter counter={100} max={99} textCategory="s2" />
        <BadgeCounter indefinite />
        <BadgeCounter counter={0} />
        <Text appearance="hint">and nothing for 0</Text>
      </Section>
    </Page>
  );
}
