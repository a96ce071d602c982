import { useState } from 'react';
import { Checkbox, IndexPath, Radio, Select, SelectItem, Switch } from '../ui/kit';
import { Page, Section } from './parts';

const CLASSES = [
  'Bard',
  'Cleric',
  'Druid',
  'Fighter',
  'Monk',
  'Paladin',
  'Ranger',
  'Rogue',
  'Sorcerer',
  'Wizard',
];

export default function Controls() {
  const [isOn, setOn] = useState(true);
  const [row, setRow] = useState<number>();
  const [rows, setRows] = useState([0, 2]);
  const choices = { checked: isOn, onChange: setOn };
  return (
    <Page>
      <Section title="Checkbox">
        <Checkbox {...choices}>Remember me</Checkbox>
        <Checkbox accessibilityLabel="Without a label" />
        <Checkbox indeterminate>Some</Checkbox>
        <Checkbox {...choices} status="danger">
          Danger
        </Checkbox>
        <Checkbox checked disabled>
          Disabled
        </Checkbox>
        <Checkbox disabled>Disabled</Checkbox>
      </Section>
      <Section title="Radio">
        <Radio checked={isOn} onChange={() => setOn(true)}>
          By text
        </Radio>
        <Radio checked={!isOn} onChange={() => setOn(false)} status="info">
          By voice
        </Radio>
        <Radio checked disabled>
          Disabled
        </Radio>
      </Section>
      <Section title="Switch">
        <Switch {...choices}>Notifications</Switch>
        <Switch {...choices} status="success" accessibilityLabel="Without a label" />
        <Switch checked disabled>
          Disabled
        </Switch>
        <Switch disabled>Disabled</Switch>
      </Section>
      <Section title="Select" column>
        <Select
          label="Class"
          placeholder="Choose a class"
          caption="It can be changed until the first session."
          value={row === undefined ? undefined : CLASSES[row]}
          selectedIndex={row === undefined ? undefined : new IndexPath(row)}
          onSelect={index => setRow(index.row)}
        >
          {CLASSES.map(name => (
            <SelectItem key={name} title={name} />
          ))}
        </Select>
        <Select
          label="Several"
          multiSelect
          value={rows.map(index => CLASSES[index]).join(', ')}
          selectedIndex={rows.map(index => new IndexPath(index))}
          onSelect={index =>
            setRows(rows.includes(index.row) ? rows.filter(one => one !== index.row) : [...rows, index.row])
          }
        >
          {CLASSES.slice(0, 4).map(name => (
            <SelectItem key={name} title={name} />
          ))}
        </Select>
        <Select
          label="With an error"
          value="Bard"
          status="danger"
          caption="A bard is in the party already."
        />
        <Select label="Disabled" value="Bard" disabled />
      </Section>
    </Page>
  );
}
