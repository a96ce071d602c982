/*
 * Puts two scroll views with a picture next to each other, both fed from the same bundled image.
 * The left one takes plain children; the right one takes a function, whose argument is spread into
 * the Form so that the form does the scrolling.
 */
import picture from '../../common/assets/welcome/background.jpg';
import { Form, ListItem, RowGroup, ScrollViewWithImage, TEXT_FADE, Text, View } from '../ui/kit';

/**
 * The import can be an address or an object that carries it as uri; either way a plain string
 * comes out.
 */
const avatarUrl = typeof picture === 'string' ? picture : (picture as unknown as { uri: string }).uri;
/**
 * Runs from 'Setting 1' to 'Setting 14'; the titles double as keys, so they must differ.
 */
const ROWS = Array.from({ length: 14 }, (_, i) => `Setting ${i + 1}`);

/** Content over a record's picture: as a page, and as a form. */
export default function PictureScroll() {
  return (
    <View flex row>
      <ScrollViewWithImage item={{ avatarUrl }} maxHeight={400} fade={TEXT_FADE}>
        <Text category="h5" m={15}>
          The Sunken Crown
        </Text>
        <RowGroup title="Main settings">
          {ROWS.map(title => (
            <ListItem key={title} title={title} rightArrow onPress={() => undefined} />
          ))}
        </RowGroup>
      </ScrollViewWithImage>
      <ScrollViewWithImage item={{ avatarUrl }} maxHeight={200}>
        {scroll => (
          <Form {...scroll} initialValues={{ name: 'Vesper' }} contentPadding={15}>
            <Form.Input field="name" label="Name" />
          </Form>
        )}
      </ScrollViewWithImage>
    </View>
  );
}
