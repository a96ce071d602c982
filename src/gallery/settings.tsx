/*
 * Gathers the parts that settings screens are built from: groups, rows, switches, menu buttons,
 * status pills, formula fields and a walkthrough. Choices live in component state only, so they
 * are gone when the page unmounts. Switches and Walkthrough are components of their own and keep
 * their state apart, so a change in one does not render the whole page again.
 */
import { useState } from 'react';
import { Animated } from 'react-native';
import system from '../../common/assets/images/settings/system-theme.png';
import {
  BadgeCounter,
  MenuButtons,
  MultiSwitch,
  SettingsGroup,
  SettingsRow,
  SettingsSwitch,
  SuggestionInput,
  Text,
  useTheme,
  View,
  ViewPager,
  WalkthroughFooter,
} from '../ui/kit';
import { BannedPill, BlockedPill, DeletedPill } from '../ui/names';
import { Page, Section } from './parts';

const press = () => undefined;
/**
 * One button each for the plain, loading, badged and disabled states. The same array is rendered
 * twice, to compare the two title layouts.
 */
const BUTTONS = [
  { title: 'MESSAGE', icon: 'message-square-outline', onPress: press },
  { title: 'MUTE', icon: 'bell-outline', onPress: press, loading: true },
  { title: 'REPORT', icon: 'flag-outline', onPress: press, badge: <BadgeCounter counter={3} /> },
  { title: 'BLOCK', icon: 'slash-outline', onPress: press, disabled: true },
];
/**
 * The texts are also the keys of the pages and so must differ. The length of the array sets both
 * the footer's page count and the last index.
 */
const PAGES = ['Read this first.', 'Then choose.', 'Look at it once more.', 'Done.'];

function Switches() {
  const theme = useTheme();
  // Here null is a real choice, the value of the option 'As the system', and not a missing one;
  // that option is therefore selected at the start.
  const [look, setLook] = useState<unknown>(null);
  const [who, setWho] = useState<unknown>('everyone');
  return (
    <>
      <MultiSwitch
        label="Appearance"
        value={look}
        onChange={setLook}
        options={[
          { value: 'DARK', icon: 'moon', color: theme.textPrimaryColor, description: 'Dark' },
          { value: 'LIGHT', icon: 'sun', color: theme.textWarningColor, description: 'Light' },
          { value: null, iconImage: system, color: theme.textHintColor, description: 'As the system' },
        ]}
      />
      <MultiSwitch
        label="Refused after a moment"
        value={who}
        onChange={next => {
          // Imitates a setting that is turned down later: choosing 'members' shows it at once, and
          // after 200 milliseconds the value goes back to 'everyone'. Several quick presses each
          // start a timer, and all of them end at the same value.
          setWho(next);
          setTimeout(() => setWho('everyone'), 200);
        }}
        options={[
          { value: 'everyone', label: 'Everyone', description: 'Everyone can send me messages' },
          { value: 'members', label: 'Campaign Members', description: 'Who plays with me can' },
        ]}
      />
    </>
  );
}

function Walkthrough() {
  const [page, setPage] = useState(0);
  // The initializer makes the animated value once, and it stays the same object through all
  // renders. The pager writes its offset into it directly and the footer reads it, so movement
  // between pages needs no state update.
  const [offset] = useState(() => new Animated.Value(0));
  // With four pages this holds at index 3, where the next button turns to 'success' and leads back
  // to 0. Back is disabled at 0, so the index stays within 0 to 3. Swiping is off, which leaves
  // the footer's buttons to move the pages.
  const isLast = page === PAGES.length - 1;
  return (
    <View style={{ height: 180 }}>
      <ViewPager
        selectedIndex={page}
        onSelect={setPage}
        swipeEnabled={false}
        onOffsetChange={way => offset.setValue(way)}
      >
        {PAGES.map(text => (
          <Text key={text}>{text}</Text>
        ))}
      </ViewPager>
      <WalkthroughFooter
        pages={PAGES.length}
        animatedScroll={offset}
        backDisabled={page === 0}
        onBack={() => setPage(page - 1)}
        onNext={() => setPage(isLast ? 0 : page + 1)}
        nextButtonStatus={isLast ? 'success' : 'info'}
      />
    </View>
  );
}

/**
 * The group titled NOT SHOWN receives undefined as its children, which is the case of a group
 * without rows.
 */
export default function Settings() {
  // Starts on and drives only the notification switch; nothing is muted by it.
  const [isOn, setOn] = useState(true);
  return (
    <Page>
      <SettingsGroup title="ACCOUNT SETTINGS">
        <SettingsRow icon="person-outline" title="Edit Profile" onPress={press} />
        <SettingsRow
          icon="translate"
          pack="MaterialCommunityIcons"
          title="Language"
          right={<Text appearance="hint">English</Text>}
          onPress={press}
        />
        <SettingsRow icon="lock-outline" title="Change Password" disabled onPress={press} />
        <SettingsSwitch
          title="Show Notifications"
          description="Disabling this option will mute all push notifications. In-app badges will remain visible"
          value={isOn}
          onChange={setOn}
        />
        <View ph={15} pv={10}>
          <Switches />
        </View>
      </SettingsGroup>
      <SettingsGroup title="NOT SHOWN">{undefined}</SettingsGroup>
      <View level="3" p={12} style={{ gap: 24 }}>
        <MenuButtons buttons={BUTTONS} justify="space-between" />
        <MenuButtons buttons={BUTTONS} showTitleIndividually />
      </View>
      <Section title="Status pills">
        <BannedPill />
        <DeletedPill />
        <BlockedPill />
        <BlockedPill blocked size="small" />
      </Section>
      <Section title="Formulas" column>
        <SuggestionInput label="Expression/Formula" value="floor((:str: - 10) / 2)" required onEdit={press} />
        <SuggestionInput label="Disabled" placeholder="No formula yet" disabled onEdit={press} />
      </Section>
      <Section title="Walkthrough" column>
        <Walkthrough />
      </Section>
    </Page>
  );
}
