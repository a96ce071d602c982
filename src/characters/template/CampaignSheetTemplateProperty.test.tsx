/*
 * Runs the property screen inside a real navigator and checks what becomes of a field's default
 * value: when the type changes, when the formula is switched on and off, and when the formula is
 * too long. Each test starts with `open`, which must fill the working copy before it renders,
 * because the screen picks its item on the first render.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NavigationContainer } from '../../app/navigation/container';
import { createStackNavigator } from '../../app/navigation/createStackNavigator';
import type { SheetTemplateItem } from '../../core/records';
import type { ScreenProps } from '../../core/routes';
import { ROUTE_SHEET_TEMPLATE_DATA, setSyncData } from '../../core/syncData';
import { i18n } from '../../i18n';
import { ACTIONS } from '../../messaging/permissions/actions';
import { DialogRoots } from '../../ui/modal';
import { CampaignSheetTemplateProperty } from './CampaignSheetTemplateProperty';

// Grants the right to edit, without which the form would be disabled. Vitest lifts this call above
// the imports; `ACTIONS` is read only when the hook runs, and by then it is loaded.
vi.mock('../../messaging/permissions/accessors', () => ({
  useCampaignPermissions: () => ({ [ACTIONS.CAMPAIGN.EDIT_SHEET_TEMPLATE]: true }),
}));

const { Navigator, Screen } = createStackNavigator();
/**
 * With initial metrics the provider draws its children at once, instead of waiting for a
 * measurement.
 */
const METRICS = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, left: 0, right: 0, bottom: 0 },
};
/**
 * Order 0 is the only item that `open` stores. The cast leaves out the rest of the screen's props.
 */
const PROPS = {
  route: { params: { campaignId: 'attic', order: 0 } },
} as unknown as ScreenProps<'CAMPAIGN_SHEET_TEMPLATE_PROPERTY'>;

// The tests find their elements by the English texts.
beforeEach(() => i18n.init({ lng: 'en' }));
afterEach(cleanup);

const open = (formula: string) => {
  // The default holds a formula together with its result, so each test can expect the 30 whatever
  // the formula says.
  const speed: SheetTemplateItem = {
    ...{ id: 'speed', label: 'Speed', type: 'number' },
    defaultValue: { formula, value: 30 },
  };
  // Stored and edited items are the same, as in a copy that nobody has changed yet.
  setSyncData(`${ROUTE_SHEET_TEMPLATE_DATA}.attic`, { stored: [speed], items: [speed], losses: [] });
  render(
    <SafeAreaProvider initialMetrics={METRICS}>
      <NavigationContainer>
        <Navigator>
          <Screen name="SETTINGS">{() => <CampaignSheetTemplateProperty {...PROPS} />}</Screen>
          <Screen name="FORMULA_FIELD_STACK">{() => null}</Screen>
          <Screen name="FORMULA_FIELD">{() => null}</Screen>
        </Navigator>
        <DialogRoots />
      </NavigationContainer>
    </SafeAreaProvider>,
  );
};

test('the default of a field that becomes a long text is typed', async () => {
  open('10 * 3');
  expect(screen.getByLabelText('Expression/Formula')).toBeTruthy();
  fireEvent.click(screen.getByLabelText('Type'));
  // Waits for the option, which need not be there right after the press.
  fireEvent.click(await screen.findByText('Text Area'));
  expect(screen.queryByLabelText('Expression/Formula')).toBeNull();
  // The result of 10 * 3 has become the typed value.
  expect(screen.getByLabelText<HTMLInputElement>('Value').value).toBe('30');
});

test('a typed value outlives a look at the empty formula', () => {
  open('');
  // `hidden` also matches a switch outside the accessibility tree, so the second press works even
  // if another screen has come to cover this one.
  const toggle = () => fireEvent.click(screen.getByRole('switch', { name: /^Use dice/, hidden: true }));
  toggle();
  fireEvent.click(screen.getByLabelText('Expression/Formula'));
  toggle();
  expect(screen.getByLabelText<HTMLInputElement>('Value').value).toBe('30');
});

test('a default formula that is too long is told at its field', async () => {
  // One character and 256 times four more make 1025.
  open(`1${' + 1'.repeat(256)}`);
  // Only the name is edited, so the message proves that confirming also checks a default nobody
  // touched.
  fireEvent.change(screen.getByLabelText('Name'), { target: { value: 'Pace' } });
  // In capitals, because the screen turns the label of the button into upper case.
  fireEvent.click(screen.getByRole('button', { name: 'CONFIRM' }));
  await screen.findByText('Formula exceeds the maximum size.');
});
