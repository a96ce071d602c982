/*
 * Puts the text inputs and form fields on one page, in their plain, filled, wrong, loading and
 * disabled states. The first form is the fullest: its values live in the component, are replaced
 * by a record that comes late, are checked against rules and are printed once submitted. The other
 * parts need less: loose inputs with mostly fixed values, and a form of choices that starts from
 * initial values and is mounted twice, once disabled.
 */
import { useEffect, useState } from 'react';
import { presence } from '../core/validate';
import { Form, Input, Password, Search, Text, TextArea } from '../ui/kit';
import { Page, Section } from './parts';

/**
 * The keys are the `field` names in `LateRecordForm`, so rename both together. Fields without an
 * entry, such as town and age, have no rule here. The e-mail has two rules, one for being there
 * and one for its form.
 */
const RULES = {
  name: { presence },
  system: { presence },
  email: { presence, email: { message: 'Please enter an e-mail address' } },
  password: { length: { minimum: 6, tooShort: 'At least 6 characters', message: 'At least 6 characters' } },
  kind: { presence },
};

/**
 * Shared by both forms, boxed in one and plain in the other. `Choices` starts with 'rpg' selected,
 * so that value has to stay in the list. The entry 'closed' shows a disabled choice.
 */
const KINDS = [
  {
    value: 'rpg',
    label: 'Role playing',
    subtitle: 'One game master, a handful of players and a story that lasts for months',
    icon: 'map',
  },
  { value: 'chat', label: 'Chat', subtitle: 'Talk between games', icon: 'message-circle' },
  { value: 'closed', label: 'Closed', subtitle: 'Only for confirmed adults', icon: 'lock', disabled: true },
];
/**
 * One entry each for a plain, a subtitled and a disabled option. The values double as keys of the
 * group's state, as in `{ friday: true }`.
 */
const DAYS = [
  { value: 'friday', label: 'Friday' },
  { value: 'saturday', label: 'Saturday', subtitle: 'From noon' },
  { value: 'sunday', label: 'Sunday', disabled: true },
];
const SYSTEMS = [
  { value: 'd20', label: 'Twenty-sided dice' },
  { value: 'd6', label: 'Six-sided dice' },
  { value: 'free', label: 'Without dice' },
];

/**
 * Covers only four of the fields, so that the others show how they look without a stored value.
 */
const STORED = { name: 'The stored name', town: 'Ulm', about: 'Written long ago.', seats: 4 };

/** Ten fields over a record that arrives a while after the page. */
function LateRecordForm() {
  // Undefined until the timer fires, which stands for a record still on its way.
  const [record, setRecord] = useState<Partial<typeof STORED>>();
  // Holds the values that the form passes to `onSubmit`; the printed line appears only after a
  // submission has got that far.
  const [sent, setSent] = useState<object>();
  // The empty list starts the timer once for each mount, and the cleanup stops it when the page is
  // left within the 1.5 seconds, so no state is set on a form that is gone.
  useEffect(() => {
    const timer = setTimeout(() => setRecord(STORED), 1500);
    return () => clearTimeout(timer);
  }, []);
  // `record` is the dependency through which its arrival reaches the form. Spreading undefined
  // adds nothing, so the values begin as `{ seats: 1 }`. The record is spread after the default
  // and wins: seats becomes 4, and name, town and about are filled.
  const [values, setValues] = Form.useLoadableFormState<Record<string, unknown>>(
    () => ({ seats: 1, ...record }),
    [record],
  );
  return (
    <Form values={values} onChange={setValues} validateFields={RULES} onSubmit={setSent}>
      <Form.Section title="A campaign" subtitle="Its stored record arrives after a moment" />
      <Form.Input field="name" label="Name" required maxLength={25} />
      <Form.Row>
        <Form.Input field="town" label="Town" />
        <Form.Input field="age" label="Age" number />
      </Form.Row>
      <Form.Input
        field="about"
        label="About"
        subtitle="Plot, people and whatever else players should know"
        multiline
        dynamicHeight
        maxNumberOfLines={6}
        maxLength={4096}
      />
      <Form.Input
        field="email"
        label="E-mail"
        required
        placeholder="name@example.org"
        keyboardType="email-address"
        autoCapitalize="none"
        autoComplete="email"
      />
      <Form.Password field="password" label="Password" autoComplete="new-password" submit />
      <Form.Select field="system" label="Dice" options={SYSTEMS} placeholder="Choose one" required />
      <Form.RadioGroup field="kind" label="Kind" options={KINDS} boxed required />
      <Form.SingleSlider
        field="seats"
        label="Seats"
        subtitle="Does not include yourself"
        min={1}
        max={9}
        snapped
      />
      <Form.Switch field="open" label="Open for new players" subtitle="They can ask to join" />
      <Form.Submit style={{ marginTop: 16 }}>SAVE</Form.Submit>
      {!!sent && (
        <Text testID="sent" category="c1" appearance="hint" mt={10}>
          {JSON.stringify(sent)}
        </Text>
      )}
    </Form>
  );
}

function Inputs() {
  // Only the first input is bound to this state; the others with text have fixed values, each for
  // one look. The counted one holds 20 characters against a limit of 18, hence its wording.
  const [text, setText] = useState('');
  return (
    <>
      <Input placeholder="Plain" value={text} onChangeText={setText} accessibilityLabel="Plain" />
      <Input icon="person-outline" value="With an icon" accessibilityLabel="With an icon" />
      <Input value="Disabled" disabled accessibilityLabel="Disabled" />
      <Input value="Wrong" status="danger" accessibilityLabel="Wrong" />
      <Input value="Right" status="success" accessibilityLabel="Right" />
      <Input value="Two letters too many" maxLength={18} accessibilityLabel="Counted" />
      <Search accessibilityLabel="Search" />
      <Search value="dragon" loading accessibilityLabel="Searching" />
      <Password value="secret" accessibilityLabel="Secret" />
      <TextArea placeholder="Four lines" accessibilityLabel="Four lines" maxLength={100} value="" />
    </>
  );
}

/**
 * The error on `terms` is set from outside and left out when disabled, so the second copy shows
 * the disabled look alone. The checkbox 'I agree' and the switch share the field `agree`, so they
 * read and write one value. Seats starts at 0, the slider's minimum, which is the position
 * `minIsUnset` is about.
 */
function Choices({ disabled }: { disabled?: boolean }) {
  return (
    <Form
      disabled={disabled}
      initialValues={{ kind: 'rpg', days: { friday: true }, agree: true, seats: 0, dashed: 'Underlined' }}
      controlledErrors={disabled ? undefined : { terms: 'Required' }}
    >
      <Form.Input field="dashed" label="With a dashed line" borderStyle="dashed" />
      <Form.RadioGroup field="kind" label="Kind" options={KINDS} />
      <Form.Checkgroup field="days" label="Days" options={DAYS} />
      <Form.Checkbox field="agree" label="I agree" icon="shield-outline" />
      <Form.Checkbox field="terms" label="I have read the terms" />
      <Form.Switch
        field="agree"
        label="A setting"
        subtitle="What it does, in a line that may well be longer than one"
      />
      <Form.SingleSlider field="seats" label="Free seats" min={0} max={9} minIsUnset />
    </Form>
  );
}

/** Every text input and form element in its states. */
export default function Forms() {
  // `Choices` is mounted twice as two separate forms, so a change in one does not reach the other.
  return (
    <Page>
      <Section title="Form" column>
        <LateRecordForm />
      </Section>
      <Section title="Inputs" column>
        <Inputs />
      </Section>
      <Section title="Choices" column>
        <Choices />
      </Section>
      <Section title="Disabled" column>
        <Choices disabled />
      </Section>
    </Page>
  );
}
