/*
 * Shows how messages look in the chat and in the chat list: rolls, formatted text, system reports,
 * deleted messages and names. Sample texts are turned into message markup once, when the module
 * loads, and the sections then render the same results in different ways. `Ground` draws the
 * bubble, and `Bubble` and `Deleted` put parsed text or a deletion notice on it.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Provider } from 'react-redux';
import {
  MESSAGE_CHANGE_TYPES,
  type MessageChangeType,
  SYSTEM_TYPES,
  ZUND_BOT_USER_ID,
} from '../core/constants';
import { store } from '../core/store';
import type { LocalMessage } from '../data/app/records';
import { processRoll, rollResult } from '../messaging/dice/rollMarkup';
import { prepareText } from '../messaging/text/escaping';
import { ListItem, Text, useTheme, View } from '../ui/kit';
import {
  ChatDeleted,
  MessageParsed,
  type MessageParsedProps,
  RollParsed,
  SystemMessageText,
} from '../ui/message';
import { UserOnlyName, WarriorBadge } from '../ui/names';
import { Page, Section } from './parts';

const { DELETED_SELF, DELETED_OWNER } = MESSAGE_CHANGE_TYPES;
/**
 * Spread into the reports as their author; `targetPlayer` instead takes an object with an id.
 */
const BOT = { player: ZUND_BOT_USER_ID };
/**
 * The `system` type also serves as the React key in both lists below, so no type may occur twice
 * here.
 */
const REPORTS: Pick<LocalMessage, 'system' | 'player' | 'targetPlayer' | 'text'>[] = [
  { system: SYSTEM_TYPES.MEMBER_ADDED, ...BOT, targetPlayer: { id: ZUND_BOT_USER_ID } },
  { system: SYSTEM_TYPES.PINNED_MESSAGE_UPDATED, ...BOT, text: 'We meet at the old bridge, Friday at eight' },
];

/**
 * The order matters: `prepareText` works on what the user typed, and `processRoll` adds markup of
 * its own afterwards, such as `<diceIcon />`. The other way round, that markup would go through
 * the escaping too.
 */
const write = (text: string) => processRoll(prepareText(text));

/**
 * Each text is a hard case: markers within markers, a link with an ampersand next to mentions, an
 * asterisk and angle brackets meant literally, and a line of nothing but asterisks. The first two
 * are also picked by index further down.
 */
const TALK = [
  'The *old* bridge _groans_ under you. *Run, _now_, and don’t look back!* ~Or wait.~',
  `The map is at https://example.org/maps/karn?level=2&lit=1, ask [@P|${ZUND_BOT_USER_ID}] or [@GM]; mail karn@example.org, or +49 30 1234567.`,
  'I pay 2 * 3 = 6 gold & say <b>"that\'s all"</b> 5 < 6',
  '***',
];
/**
 * Covers rolls within a sentence, a roll alone, several notations in one text, an expression with
 * a word in place of dice, and a long result: sixty dice with a sum between 60 and 360. The second
 * has to stay a lone roll, because the dice pad sample takes it by index.
 */
const ROLLS = [
  'I swing at the troll: //d20+5// and if it hits, //2d6+3// damage!',
  '//d20//',
  'Six arrows: //6d10>=7f1//. Luck: //4d6dl//, fire: //3d6!//, again: //5d6r<=2//',
  'Nothing comes of //bonus + 2//',
  'All at once: //20d6 + 20d6 + 20d6//',
];

/**
 * When `isOwn` is not set, the last style entry is false or undefined, which React Native skips.
 * When it is, `layout.own` comes after `layout.bubble` and so overrides its alignment.
 */
const Ground = ({ isOwn, children }: { isOwn?: boolean; children: ReactNode }) => {
  const theme = useTheme();
  return (
    <View
      style={[
        layout.bubble,
        { backgroundColor: isOwn ? theme.colorInfo500 : theme.backgroundBasicColor3 },
        isOwn && layout.own,
      ]}
    >
      {children}
    </View>
  );
};

/**
 * The text colour has to follow the ground: light on the coloured bubble of one's own messages,
 * the theme's text colour on the other.
 */
const Bubble = ({ isOwn, ...rest }: MessageParsedProps & { isOwn?: boolean }) => {
  const theme = useTheme();
  return (
    <Ground isOwn={isOwn}>
      <View row align="center">
        <MessageParsed
          {...rest}
          sameUser={isOwn}
          color={isOwn ? theme.colorBasic100 : theme.textBasicColor}
        />
      </View>
    </Ground>
  );
};

/**
 * The kind of change is all that the notice is given, so no full message is needed.
 */
const Deleted = ({ change, isOwn }: { change: MessageChangeType; isOwn?: boolean }) => (
  <Ground isOwn={isOwn}>
    <ChatDeleted message={{ change }} isUserMessage={isOwn} />
  </Ground>
);

/**
 * Every second text, at index 1, 3 and so on, is shown as one's own, which makes the list look
 * like a conversation. The texts are the keys and must differ from each other. Remaining props,
 * such as `showRollResult`, go to all bubbles alike.
 */
const Bubbles = ({ texts, ...rest }: MessageParsedProps & { texts: string[] }): ReactNode =>
  texts.map((text, i) => <Bubble key={text} text={text} isOwn={i % 2 === 1} {...rest} />);

/**
 * Worked out at load and not while rendering, so the dice keep their results when the page renders
 * again, and the sections 'Rolls' and 'Rolls in full' show the same throws.
 */
const written = { talk: TALK.map(write), rolls: ROLLS.map(write) };
/**
 * Also rolled once at load; `String` gives `RollParsed` the text it is passed as `rollText`.
 */
const TEST = String(rollResult('5d6r=1>=4', true));

/**
 * The provider wraps the whole page, so whatever inside it reads the store finds the app's own.
 */
export default function Messages() {
  return (
    <Provider store={store}>
      <Page>
        <Section title="Rolls" column>
          <Bubbles texts={written.rolls} />
        </Section>
        <Section title="Rolls in full" column>
          <Bubbles texts={written.rolls} showRollResult />
        </Section>
        <Section title="Formatting, links, mentions" column>
          <Bubbles texts={written.talk} />
        </Section>
        <Section title="Without formatting; of the old dice pad; a roll test" column>
          <Bubble text={written.talk[0]} disableTextFormatting />
          <Bubble text={written.rolls[1]?.replace('<diceIcon />', '')} dice />
          <RollParsed rollText={TEST} />
        </Section>
        <Section title="In the chat list" column>
          <View>
            {[written.rolls[0], written.talk[1]].map(text => (
              <ListItem
                key={text}
                title="The Sunken Crown"
                description={<MessageParsed text={text} category="c1" numberOfLines={2} disableEvents />}
                onPress={() => undefined}
              />
            ))}
          </View>
        </Section>
        <Section title="What the system reports, in the chat and in the chat list" column>
          {REPORTS.map(report => (
            <SystemMessageText key={report.system} currentMessage={report} uppercase textAlign="center" />
          ))}
          <View>
            {REPORTS.map(report => (
              <ListItem
                key={report.system}
                title="The Sunken Crown"
                description={
                  <SystemMessageText currentMessage={report} category="c1" italic numberOfLines={2} />
                }
                onPress={() => undefined}
              />
            ))}
          </View>
        </Section>
        <Section title="Deleted messages" column>
          <Deleted change={DELETED_SELF} />
          <Deleted change={DELETED_OWNER} isOwn />
          <View>
            <ListItem
              title="The Sunken Crown"
              description={<ChatDeleted message={{ change: DELETED_OWNER }} category="c1" />}
              onPress={() => undefined}
            />
          </View>
        </Section>
        <Section title="Names">
          <UserOnlyName userId={ZUND_BOT_USER_ID} category="h6" />
          <UserOnlyName userId={ZUND_BOT_USER_ID} uppercase category="c1" />
          <Text category="h6">
            Mira
            <WarriorBadge category="h6" />
          </Text>
          <Text category="s1">
            Mira
            <WarriorBadge category="s1" />
          </Text>
        </Section>
      </Page>
    </Provider>
  );
}

/**
 * Declared after the components that use it, which works because they read it only when rendering,
 * once the module has finished loading. The largest width leaves a fifth of the row free, so the
 * side a bubble leans to stays visible.
 */
const layout = StyleSheet.create({
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '80%',
    minWidth: 80,
    paddingHorizontal: 15,
    paddingVertical: 5,
    borderRadius: 10,
  },
  own: { alignSelf: 'flex-end' },
});
