/*
 * Lays out samples of the extra controls in titled sections, fed by constants and a few pieces of
 * local state. Controls with more behaviour sit in small components that own their state, so that
 * typing a place or turning the carousel renders only that part again. The chosen day and the
 * names of dropped files belong to the page component itself.
 */
import { useState } from 'react';
import table from '../../common/assets/images/empty/photos.png';
import {
  AlertIndicator,
  AnimatedChevron,
  Autocomplete,
  AutocompleteItem,
  Avatar,
  ButtonGroup,
  ButtonRadioGroup,
  Canvas,
  type CanvasProps,
  Card,
  Carousel,
  CollapsibleView,
  Dropzone,
} from '../ui/extras';
import { Button, Text, TouchableOpacity, useTheme, View } from '../ui/kit';
import { Page, Section } from './parts';

const PLACES = ['Harbour', 'Highlands', 'Hollow Hill', 'Market', 'Moor', 'Old Mill'];
/**
 * The last entry is disabled, so that the radio group also shows a choice that can't be taken.
 */
const DAYS = [
  { value: 'friday', label: 'Friday' },
  { value: 'saturday', label: 'Saturday' },
  { value: 'sunday', label: 'Sunday', disabled: true },
];
/**
 * A shared handler that does nothing: the buttons and the card need one to be pressable, and no
 * result is wanted here.
 */
const press = () => undefined;

function Places() {
  const [text, setText] = useState('');
  // Matches the start of the name without regard to case: 'h' leaves Harbour, Highlands and Hollow
  // Hill, 'mo' only Moor, and empty text all six. `onSelect` gives an index that must be looked up
  // in this shortened list. With 'm' typed, index 1 is Moor here but Highlands in `PLACES`. An
  // index outside the list empties the field.
  const fitting = PLACES.filter(place => place.toLowerCase().startsWith(text.toLowerCase()));
  return (
    <Autocomplete
      label="Place"
      value={text}
      onChangeText={setText}
      onSelect={index => setText(fitting[index] ?? '')}
    >
      {fitting.map(place => (
        <AutocompleteItem key={place} title={place} />
      ))}
    </Autocomplete>
  );
}

function Collapsible() {
  const theme = useTheme();
  // One flag drives the chevron, the content and, inverted, `aria-expanded`, so what is seen and
  // what is announced can't drift apart.
  const [collapsed, setCollapsed] = useState(true);
  return (
    <View>
      <TouchableOpacity aria-expanded={!collapsed} onPress={() => setCollapsed(!collapsed)}>
        <View row align="center" pv={12} style={{ gap: 8 }}>
          <AnimatedChevron collapsed={collapsed} color={theme.textBasicColor} />
          <Text category="s1">Rules of the table</Text>
        </View>
      </TouchableOpacity>
      <CollapsibleView collapsed={collapsed}>
        <Text>Whoever comes late brings something to eat.</Text>
        <Text>Dice that fall from the table are rolled again.</Text>
      </CollapsibleView>
    </View>
  );
}

function Turning() {
  // The carousel gets its position from here and reports changes through `onIndexChange`, so both
  // must stay wired to the same state.
  const [index, setIndex] = useState(0);
  return (
    <Carousel
      data={PLACES}
      itemWidth={220}
      index={index}
      onIndexChange={setIndex}
      showIndicators
      autoplay
      renderItem={({ item }) => (
        <View center level="3" m={6} style={{ height: 110, borderRadius: 12 }}>
          <Text category="h5">{item}</Text>
        </View>
      )}
    />
  );
}

/** A map's grid and the way across it. */
const drawMap: CanvasProps['draw'] = (context, { width, height }) => {
  // Four hex digits, the last being the opacity: 3 stands for 33 in hex, a fifth, which keeps the
  // grid faint on light and dark grounds.
  context.strokeStyle = '#8883';
  // A rectangle without width is stroked as a single line. The half pixel puts a line one pixel
  // wide onto one column of pixels instead of blurring it across two. A width of 50 gives lines at
  // 0.5, 20.5 and 40.5.
  for (let x = 0.5; x < width; x += 20) context.strokeRect(x, 0, 0, height);
  for (let y = 0.5; y < height; y += 20) context.strokeRect(0, y, width, 0);
  // Colour and width change only after the grid is drawn, since each stroke uses the settings of
  // its moment.
  context.strokeStyle = '#7a5af5';
  context.lineWidth = 3;
  context.beginPath();
  context.moveTo(10, height - 10);
  // The first control point pulls the curve to the top, the second to the bottom, which gives the
  // way its S shape. On 300 by 140 it runs from (10, 130) by way of the pulls at (100, 0) and
  // (200, 140) to (290, 10).
  context.bezierCurveTo(width / 3, 0, (2 * width) / 3, height, width - 10, 10);
  context.stroke();
};

export default function Extras() {
  // Typed as unknown to take whatever the radio group passes on; the cast where it is read holds
  // because the values in `DAYS` are strings.
  const [day, setDay] = useState<unknown>('friday');
  // Serves as prompt first and as result later: dropping a.png and b.png turns it into 'a.png,
  // b.png', and the next drop replaces that instead of adding to it.
  const [files, setFiles] = useState('Drop any files here');
  return (
    <Page>
      <Section title="Autocomplete" column>
        <Places />
      </Section>
      <Section title="Carousel" column>
        <Turning />
      </Section>
      <Section title="Collapsible view" column>
        <Collapsible />
      </Section>
      <Section title="Groups of buttons" column>
        <ButtonGroup appearance="outline">
          <Button onPress={press}>Day</Button>
          <Button onPress={press}>Week</Button>
          <Button onPress={press}>Month</Button>
        </ButtonGroup>
        <ButtonRadioGroup label="We play on" options={DAYS} value={day as string} onChange={setDay} />
      </Section>
      <Section title="Cards">
        <Card
          status="primary"
          header={() => <Text category="s1">The Sunken Crown</Text>}
          footer={() => <Text category="c1">Every second Friday</Text>}
          onPress={press}
          style={{ width: 260 }}
        >
          <Text>Divers, debts and a king who should have stayed below.</Text>
        </Card>
      </Section>
      <Section title="Alert, avatars">
        <AlertIndicator />
        <AlertIndicator size={10} />
        <Avatar source={table} size="tiny" />
        <Avatar source={table} shape="rounded" />
        <Avatar source={table} shape="square" size="giant" />
      </Section>
      <Section title="Dropzone and canvas" column>
        <Dropzone onFiles={dropped => setFiles(dropped.map(file => file.fileName).join(', '))}>
          <Text appearance="hint">{files}</Text>
        </Dropzone>
        <Canvas draw={drawMap} style={{ height: 140 }} />
      </Section>
    </Page>
  );
}
