import { useState } from 'react';
import { i18n, LANGUAGES } from '../i18n';
import dates from '../i18n/dates';
import { Calendar, Datepicker, Form, PaperDatePicker, TimePicker } from '../ui/extras';
import { PickerModal } from '../ui/extras/dates/PickerModal';
import { Button, Text, View } from '../ui/kit';
import { Page, Section } from './parts';

const GIVEN = '2026-03-14T19:30:00';
const TODAY = new Date();
const isFriday = (date: Date) => date.getDay() === 5;

/** What phones show in place of the calendar beside the field. */
function Dialogs() {
  const [date, setDate] = useState(new Date(GIVEN));
  const [mode, setMode] = useState<'date' | 'time'>();
  return (
    <>
      <Button onPress={() => setMode('date')}>Pick a day</Button>
      <Button onPress={() => setMode('time')}>Pick a time</Button>
      <Text testID="picked">{date.toString().slice(0, 21)}</Text>
      <PickerModal
        isVisible={!!mode}
        mode={mode}
        date={date}
        headerTextIOS="First session"
        onCancel={() => setMode(undefined)}
        onConfirm={picked => {
          setMode(undefined);
          setDate(picked);
        }}
      />
    </>
  );
}

export default function Dates() {
  const [values, setValues] = useState<Record<string, unknown>>({ start: GIVEN });
  const [day, setDay] = useState<Date>();
  const [language, setLanguage] = useState('');
  /** The calendar's words alone: a language whose texts are still English has them too. */
  const speak = async (id: string) => {
    await i18n.dateLocale.setLocale(dates, id);
    setLanguage(id);
  };
  return (
    <Page key={language}>
      <Section title="Language">
        {Object.values(LANGUAGES).map(({ id, name }) => (
          <Button key={id} size="small" appearance="outline" onPress={() => void speak(id)}>
            {name}
          </Button>
        ))}
      </Section>
      <Section title="In a form" column>
        <Form
          values={values}
          onChange={next => setValues({ ...next })}
          controlledErrors={{ wrong: 'This day is taken' }}
        >
          <Form.Datepicker field="day" label="Day" required />
          <Form.Datepicker field="dashed" label="Without a frame" borderStyle="dashed" />
          <Form.Datepicker field="wrong" label="With an error" />
          <Form.DateTimepicker field="start" required />
          <Form.DateTimepicker field="end" dateLabel="Last day" timeLabel="Until" borderStyle="dashed" />
          <Form.Datepicker field="off" label="Disabled" disabled />
        </Form>
        <Text testID="values" category="c1" appearance="hint">
          {JSON.stringify(values)}
        </Text>
      </Section>
      <Section title="Only Fridays of the next weeks" column>
        <Datepicker
          label="Friday"
          caption="We play on Fridays."
          date={day}
          onSelect={setDay}
          min={TODAY}
          filter={isFriday}
        />
      </Section>
      <Section title="Calendars">
        <Calendar date={GIVEN} />
        <Calendar date={GIVEN} startView="MONTH" />
        <Calendar date={GIVEN} startView="YEAR" boundingMonth={false} />
      </Section>
      <Section title="Alone">
        <View style={{ width: 120 }}>
          <TimePicker label="Time" />
        </View>
        <Dialogs />
      </Section>
      <Section title="Tiles">
        <PaperDatePicker />
        <PaperDatePicker date={GIVEN} label="START" alertForWeekend onPress={() => undefined} />
        <PaperDatePicker date="2026-03-16" highlighted />
      </Section>
    </Page>
  );
}
