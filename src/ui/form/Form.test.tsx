import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentType, Profiler, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { expect, it, vi } from 'vitest';
import { presence } from '../../core/validate';
import { Form } from '.';

const getInput = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const type = (name: string, text: string) => fireEvent.change(getInput(name), { target: { value: text } });
const press = (name: string, key: string, more?: object) =>
  fireEvent.keyDown(getInput(name), { key, ...more });

interface Person {
  name?: string;
  home: { town?: string; rooms?: string[] };
  agrees?: boolean;
}

it('binds fields at any depth, reports each change and submits the whole', () => {
  const onChange = vi.fn();
  const onSubmit = vi.fn();
  const first: Person = { name: 'Anna', home: { town: 'Ulm' } };
  render(
    <Form initialValues={first} onChange={onChange} onSubmit={onSubmit}>
      <Form.Input field="name" label="Name" />
      <View>
        <Form.Row>
          <Form.Input field="home.town" label="Town" />
          <Form.Input field="home.rooms[0]" label="Room" />
        </Form.Row>
        {false}
        <Form.Checkbox field="agrees" label="Agree" />
      </View>
      <Form.Submit>SEND</Form.Submit>
    </Form>,
  );
  expect([getInput('Name').value, getInput('Town').value]).toEqual(['Anna', 'Ulm']);

  type('Room', 'Attic');
  const second = { name: 'Anna', home: { town: 'Ulm', rooms: ['Attic'] } };
  expect(onChange.mock.lastCall).toEqual([second, first, first]);
  fireEvent.click(screen.getByRole('checkbox', { name: 'Agree' }));
  expect(screen.getByRole('checkbox').ariaChecked).toBe('true');
  fireEvent.click(screen.getByText('SEND'));
  expect(onSubmit.mock.calls).toEqual([[{ ...second, agrees: true }]]);
  expect(first).toEqual({ name: 'Anna', home: { town: 'Ulm' } });
});

it('shows errors until the field is left, and again after the next attempt', () => {
  const onSubmit = vi.fn();
  render(
    <Form
      validateFields={{
        name: { presence, length: { minimum: 3, message: 'too short' } },
        'home.town': { presence },
      }}
      controlledErrors={{ name: 'taken', nick: 'odd' }}
      onSubmit={onSubmit}
    >
      <Form.Input field="name" label="Name" required />
      <Form.Input field="nick" label="Nick" />
      <Form.Input field="home.town" label="Town" submit />
    </Form>,
  );
  const getErrors = () => screen.queryAllByRole('alert').map(error => error.textContent);
  expect(getErrors()).toEqual(['Name: taken', 'Nick: odd']);

  type('Name', ' ');
  getInput('Town').focus();
  press('Town', 'Enter');
  const missing = 'shared:common.required';
  expect(getErrors()).toEqual([`Name: ${missing}`, 'Nick: odd', `Town: ${missing}`]);
  expect(getInput('Name').getAttribute('aria-invalid')).toBe('true');
  expect(onSubmit).not.toHaveBeenCalled();
  // Also from a field that fails itself.
  expect(document.activeElement).toBe(getInput('Name'));

  type('Town', 'Ulm');
  expect(getErrors()).toHaveLength(3);
  act(() => getInput('Name').blur());
  expect(getErrors()).toHaveLength(2);

  getInput('Town').focus();
  press('Town', 'Enter');
  expect(document.activeElement).toBe(getInput('Name'));
  type('Name', 'Anna ');
  getInput('Town').focus();
  press('Town', 'Enter');
  expect(onSubmit).toHaveBeenCalledWith({ name: 'Anna', home: { town: 'Ulm' } });
});

it('keeps a text that is too long, and sends it only once it fits', () => {
  const onSubmit = vi.fn();
  const Nested: ComponentType<{ field: string }> = () => (
    <Form.Input label="Nested" value="much too long" maxLength={5} />
  );
  const draw = (nested?: ReactNode) => (
    <Form onSubmit={onSubmit}>
      <Form.Input field="name" label="Name" maxLength={5} />
      {nested}
      <Form.Submit>SEND</Form.Submit>
    </Form>
  );
  const { rerender } = render(draw());
  type('Name', 'Annabel');
  expect(getInput('Name').value).toBe('Annabel');
  expect(screen.getByText('-2')).toBeTruthy();
  fireEvent.click(screen.getByText('SEND'));
  expect(document.activeElement).toBe(getInput('Name'));
  type('Name', 'Anna  ');
  rerender(draw(<Nested field="nested" />));
  fireEvent.click(screen.getByText('SEND'));
  expect(onSubmit).not.toHaveBeenCalled();
  rerender(draw());
  fireEvent.click(screen.getByText('SEND'));
  expect(onSubmit).toHaveBeenCalledWith({ name: 'Anna' });
});

it('leads to the first field that fails, also to one that takes no text', () => {
  const options = [{ value: 'd6', label: 'Six-sided' }];
  render(
    <Form validateFields={{ dice: { presence }, name: { presence } }} onSubmit={vi.fn()}>
      <Form.Select field="dice" label="Dice" required options={options} />
      <Form.Input field="name" label="Name" />
      <Form.Submit>SEND</Form.Submit>
    </Form>,
  );
  fireEvent.click(screen.getByText('SEND'));
  const select = screen.getByRole('combobox', { name: 'Dice' });
  expect(document.activeElement).toBe(select);
  expect(document.getElementById(select.getAttribute('aria-describedby') ?? '')?.textContent).toBe(
    'shared:common.required',
  );
});

it('moves on with the return key, but not while a word is being composed', () => {
  const onSubmit = vi.fn();
  render(
    <Form onSubmit={onSubmit}>
      <Form.Input field="first" label="First" />
      <Form.Input field="second" label="Second" />
      <Form.Switch field="on" label="On" />
      <Form.Input field="last" label="Last" submit />
    </Form>,
  );
  getInput('First').focus();
  press('First', 'Enter', { isComposing: true });
  press('First', 'Enter', { keyCode: 229 });
  expect(document.activeElement).toBe(getInput('First'));
  type('Second', '12');
  press('First', 'Enter');
  expect(document.activeElement).toBe(getInput('Second'));
  expect(getInput('Second').selectionStart).toBe(0);
  press('Second', 'Enter');
  expect(document.activeElement).not.toBe(getInput('Last'));
  // What is still being typed is sent without the blank at its end.
  act(() => getInput('Last').focus());
  type('Last', 'end ');
  press('Last', 'Enter');
  expect(onSubmit).toHaveBeenCalledWith({ second: '12', last: 'end' });
});

it('sends what was ticked at Enter, and only if a text of the form does so', () => {
  const onSubmit = vi.fn();
  const draw = (submit: boolean) => (
    <Form onSubmit={onSubmit}>
      <Form.Input field="name" label="Name" submit={submit} />
      <Form.Checkbox field="agrees" label="Agree" />
    </Form>
  );
  const { rerender } = render(draw(false));
  const pressKey = (key: string) => {
    fireEvent.keyDown(screen.getByRole('checkbox'), { key });
    fireEvent.keyUp(screen.getByRole('checkbox'), { key });
  };
  pressKey(' ');
  pressKey('Enter');
  expect(onSubmit).not.toHaveBeenCalled();
  rerender(draw(true));
  pressKey('Enter');
  expect(onSubmit.mock.calls).toEqual([[{ agrees: true }]]);
});

const draws: string[] = [];
const Watched = ({ id, children }: { id: string; children: ReactNode }) => (
  <Profiler id={id} onRender={() => draws.push(id)}>
    {children}
  </Profiler>
);
const watch =
  <P extends object>(Component: ComponentType<P>) =>
  (props: P & { field: string }) => (
    <Watched id={props.field}>
      <Component {...props} />
    </Watched>
  );
const WatchedInput = watch(Form.Input);
const WatchedGroup = watch(Form.Checkgroup);

it('redraws only the field that is typed in, also when the screen holds the values', () => {
  const Screen = () => {
    const [values, setValues] = useState<object>({ days: { friday: true } });
    return (
      <Form values={values} onChange={setValues}>
        {['a', 'b', 'c'].map(field => (
          <View key={field}>
            <WatchedInput field={field} label={field} onChangeText={() => undefined} />
          </View>
        ))}
        <WatchedGroup field="days" options={OPTIONS} />
        <Form.Submit>SEND</Form.Submit>
      </Form>
    );
  };
  const OPTIONS = [{ value: 'friday', label: 'Friday' }];
  render(<Screen />);
  draws.length = 0;
  for (const text of ['h', 'he', 'hey']) type('b', text);
  expect(new Set(draws)).toEqual(new Set(['b']));
  expect(getInput('b').value).toBe('hey');
});

it('keeps the newest letters when the screen hands values back late', () => {
  const told: object[] = [];
  const draw = (values: object | null) => (
    <Form values={values} onChange={next => told.push(next)}>
      <Form.Input field="name" label="Name" />
    </Form>
  );
  const { rerender } = render(draw({ name: '' }));
  for (const text of ['a', 'ab', 'abc']) type('Name', text);
  rerender(draw(told[0] ?? null));
  rerender(draw(told[1] ?? null));
  expect(getInput('Name').value).toBe('abc');
  rerender(draw(told[2] ?? null));
  // An older state that comes after a newer one is meant: an undo.
  rerender(draw(told[0] ?? null));
  expect(getInput('Name').value).toBe('a');
  rerender(draw({ name: 'new' }));
  expect(getInput('Name').value).toBe('new');
  rerender(draw(null));
  expect(getInput('Name').value).toBe('');
  type('Name', 'kept');
  rerender(draw(null));
  expect(getInput('Name').value).toBe('kept');
});

it('lets a late record fill what the user has not touched', () => {
  type Record = { name?: string; about?: string; days?: object };
  const Screen = ({ record, meta }: { record?: Record; meta: object }) => {
    const [values, setValues] = Form.useLoadableFormState(
      () => ({ name: record?.name ?? '', about: record?.about ?? '', days: record?.days }),
      [meta],
    );
    return (
      <Form values={values} onChange={setValues}>
        <Form.Input field="name" label="Name" />
        <Form.Input field="about" label="About" />
      </Form>
    );
  };
  const getTexts = () => [getInput('Name').value, getInput('About').value];
  const { rerender } = render(<Screen meta={{ loading: true }} />);
  type('Name', 'Typed');
  rerender(<Screen meta={{}} record={{ name: 'Stored', about: 'Old' }} />);
  expect(getTexts()).toEqual(['Typed', 'Old']);
  type('About', 'Edited');
  rerender(<Screen meta={{}} record={{ name: 'Other', about: 'Old' }} />);
  expect(getTexts()).toEqual(['Typed', 'Edited']);
  // Stored as typed, it follows the record again.
  rerender(<Screen meta={{}} record={{ name: 'Typed', about: 'Edited' }} />);
  rerender(<Screen meta={{}} record={{ name: 'Elsewhere', about: 'Edited' }} />);
  expect(getTexts()).toEqual(['Elsewhere', 'Edited']);
});

it('switches off everything inside', () => {
  const Custom = ({ disabled }: { disabled?: boolean }) => <View testID="custom" aria-disabled={disabled} />;
  render(
    <Form disabled>
      <>
        <Custom />
        <Form.Input field="name" label="Name" />
        <Form.RadioGroup field="kind" options={[{ value: 'a', label: 'A' }]} />
      </>
    </Form>,
  );
  expect(screen.getByTestId('custom').ariaDisabled).toBe('true');
  expect(getInput('Name').readOnly).toBe(true);
  expect(screen.getByRole('radio').ariaDisabled).toBe('true');
});

it('submits once while the call is out, and again after it', async () => {
  const calls: (() => void)[] = [];
  const onSubmit = vi.fn(() => new Promise<void>(resolve => calls.push(resolve)));
  render(
    <Form initialValues={{ name: 'Anna' }} onSubmit={onSubmit}>
      <Form.Input field="name" label="Name" />
      <Form.Submit>SEND</Form.Submit>
    </Form>,
  );
  const send = () => fireEvent.click(screen.getByText('SEND'));
  send();
  send();
  expect(onSubmit).toHaveBeenCalledTimes(1);
  await act(async () => calls[0]?.());
  send();
  expect(onSubmit).toHaveBeenCalledTimes(2);
});
