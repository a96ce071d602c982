/*
 * Tries the list selector in the ways it can be used: as a form field with fixed, loaded or
 * searched options, through a hook with a control of one's own, and through a plain call. The
 * fields stand in a popup stack inside a small navigation tree of their own. Loading the module
 * also registers a host whose `navigate` goes to that tree, so navigation asked of the host ends
 * up here.
 */
import {
  createNavigationContainerRef,
  NavigationContainer,
  type ParamListBase,
  useNavigation,
} from '@react-navigation/native';
import { useState } from 'react';
import { Provider } from 'react-redux';
import { useNavigationTheme } from '../app/navigation/container';
import { createStackNavigator } from '../app/navigation/createStackNavigator';
import type { Navigation } from '../app/navigation/screenOptions';
import { createModalStack } from '../app/navigation/stackEntries';
import { registerHost } from '../core/host';
import { store } from '../core/store';
import { presence } from '../core/validate';
import { wait } from '../core/wait';
import { Button, Form, Screen, Text } from '../ui/kit';
import { ListSelector, MultiSelect, openListSelector, useListSelector } from '../ui/list-selector';

const SYSTEMS = [
  'Dungeon',
  'Galaxy',
  'Harbour',
  'Island',
  'Legend',
  'Moon',
  'Night',
  'Ocean',
  'Raven',
  'Storm',
];
/**
 * Keys count from s1 to s500, while the names repeat every ten. Index 7 gives key s8, title 'Ocean
 * 008' and a long description, as does every fiftieth after it. Index 10 gives 'Dungeon 011',
 * which is disabled, as is every hundredth after it.
 */
const OPTIONS = Array.from({ length: 500 }, (_, index) => ({
  key: `s${index + 1}`,
  title: `${SYSTEMS[index % SYSTEMS.length]} ${String(index + 1).padStart(3, '0')}`,
  description:
    index % 50 === 7 ? 'Mit einer Beschreibung, die deutlich länger ist als eine Zeile breit' : undefined,
  disabled: index % 100 === 10,
}));

/**
 * The wait keeps the loading state on screen long enough to be seen.
 */
const loadSlowly = async () => {
  await wait(600);
  return OPTIONS;
};
/**
 * Typing exactly 'fail' rejects, to show the failed state. The search minds upper and lower case:
 * 'Moon' finds fifty titles, 'moon' none.
 */
const searchSlowly = async (text: string) => {
  await wait(600);
  if (text === 'fail') throw new Error('no connection');
  return OPTIONS.filter(({ title }) => title.includes(text));
};
/**
 * Turns a stored key into its option without loading the list: 's3' becomes 'Harbour 003', an
 * unknown key undefined.
 */
const findSelected = async (key: unknown) => OPTIONS.find(option => option.key === key);

/**
 * Both keys exist in `OPTIONS`; one fills the field that loads its options, the other the disabled
 * field.
 */
const STORED = { loaded: 's3', off: 's1' };
const RULES = { system: { presence } };

function OwnControl() {
  // The default covers only undefined, that is, the time before a choice. The hook returns the
  // selection and the function that opens the list, so any pressable can serve as the control.
  const [selection = 'none', open] = useListSelector('own', { field: 'own', headerTitle: 'Own' }, OPTIONS);
  return <Button appearance="ghost" onPress={open}>{`Own control: ${String(selection)}`}</Button>;
}

/** Opened by a call, with no field of its own. */
function Call() {
  const [selection, setSelection] = useState<unknown>('nothing');
  // The choice comes back through the callback, not as a return value, so the caller has to keep
  // it, here in state.
  const open = () => openListSelector('called', { headerTitle: 'Called' }, OPTIONS, setSelection);
  return <Button appearance="ghost" onPress={open}>{`Called: ${String(selection)}`}</Button>;
}

function Fields() {
  // Starts with the stored keys. The reset button puts an empty object in place, so these go too
  // and do not return until the page is mounted again.
  const [values, setValues] = useState<object>(STORED);
  // Turns true once the form calls `onSubmit` and stays so, even after a reset. The printed line
  // adds it after the values.
  const [sent, setSent] = useState(false);
  return (
    <Screen scroll padded>
      <Form values={values} onChange={setValues} validateFields={RULES} onSubmit={() => setSent(true)}>
        <Form.Input field="name" label="Name" />
        <ListSelector
          field="system"
          label="Game system"
          headerTitle="Game system"
          subtitle="One of five hundred"
          placeholder="Choose one"
          options={OPTIONS}
          cleanSelection
          required
        />
        <ListSelector
          field="several"
          label="Several"
          headerTitle="Several"
          options={OPTIONS}
          multi
          multiLimit={3}
        />
        <ListSelector
          field="loaded"
          label="Loaded"
          headerTitle="Loaded"
          getOptions={loadSlowly}
          getSelectedOptions={findSelected}
          onSearch={searchSlowly}
        />
        <ListSelector field="sought" label="Only by search" options={OPTIONS} searchRequired />
        <ListSelector field="busy" label="Loading" options={OPTIONS} loading />
        <ListSelector field="off" label="Disabled" options={OPTIONS} disabled />
        <MultiSelect field="rpg" label="Several, one below the other" options={OPTIONS} multiLimit={3} />
        <Form.Submit style={{ marginTop: 16 }}>SAVE</Form.Submit>
      </Form>
      <Button appearance="ghost" onPress={() => setValues({})}>
        Reset
      </Button>
      <OwnControl />
      <Call />
      <Text testID="values" category="c1" appearance="hint">
        {JSON.stringify({ ...values, sent })}
      </Text>
    </Screen>
  );
}

/**
 * Renamed because `Screen` is already the layout component from the kit.
 */
const { Navigator, Screen: Plain, PopupStack } = createStackNavigator();
/**
 * The fields are defined here as an object, while the list's screen is named by a string only.
 * Both belong to one stack, so the list can open within the same popup.
 */
const Selectors = createModalStack([
  { name: 'HOME', component: Fields, options: { title: 'Fields' } },
  'LIST_SELECTOR_OPTIONS',
]);

/**
 * Lies under the popup and gives it something to be opened from and closed to.
 */
function Start() {
  const navigation = useNavigation<Navigation>();
  return (
    <Screen padded>
      <Button onPress={() => navigation.navigate('Selectors')}>Fields with lists</Button>
    </Screen>
  );
}

/**
 * Maps the address of this gallery page to `Start`; without it the container would not know the
 * path. `Selectors` has no path and is reached by the button.
 */
const linking = { prefixes: [], config: { screens: { Start: 'gallery/listSelector' } } };
/**
 * `as const` keeps 'template' a literal type instead of a plain string.
 */
const HELD = { fitContent: true, modalStyle: 'template' } as const;

/**
 * Created outside the component because the host below needs it as soon as the module loads; it is
 * attached when `ListSelectors` mounts.
 */
const container = createNavigationContainerRef<ParamListBase>();
// Runs once, on import. The ref can navigate only while the container is mounted, and true is
// returned whatever the container makes of the call.
registerHost({
  navigate: (...destination) => {
    container.navigate(...destination);
    return true;
  },
});

/** In a popup, as most forms of the app. */
export default function ListSelectors() {
  return (
    <Provider store={store}>
      <NavigationContainer ref={container} theme={useNavigationTheme()} linking={linking}>
        <Navigator>
          <Plain name="Start" component={Start} />
          <PopupStack name="Selectors" component={Selectors} popupOptions={HELD} />
        </Navigator>
      </NavigationContainer>
    </Provider>
  );
}
