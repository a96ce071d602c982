import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DrawerIconView } from '../app/navigation/header/DrawerIcon';
import { ATJ_STATUS } from '../core/constants';
import { Avatar } from '../ui/avatar';
import { PinnedMessageView, ReadOnlyWarning } from '../ui/campaigns';
import { Button, Text, View } from '../ui/kit';
import { LFPBadgePlayerSlots, LFPDescription } from '../ui/listings';
import { MoreOptions, type MoreOptionsProps, type Option } from '../ui/options';
import { Page, Section } from './parts';

const press = () => undefined;

const ENTRIES: Option[] = [
  { title: 'Archive', icon: 'archive-outline', onPress: press },
  { title: 'Mute', icon: 'bell-off-outline', description: 'For an hour, or for good', onPress: press },
  { title: 'Report User Profile', icon: 'flag-outline' },
  { title: 'Delete', icon: 'trash-2-outline', status: 'danger', onPress: press },
];
const getEntries = async () => ENTRIES.slice(0, 2);

function Menu({
  name,
  ...rest
}: Pick<MoreOptionsProps, 'options' | 'getOptions' | 'warning'> & { name: string }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <MoreOptions
      {...rest}
      accessibilityLabel={name}
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      HeaderComponent={
        <>
          <Avatar circle size="small" title="Ben Ode" color="#066ED6" />
          <Text category="s1">Ben Ode</Text>
        </>
      }
    >
      <Button size="small" appearance="outline" onPress={() => setOpen(true)}>
        {name}
      </Button>
    </MoreOptions>
  );
}

const SHORT = 'Friday, 20:00. We start at the drowned gate; Ben brings the old map.';
const LONG =
  `${SHORT} Whoever comes late finds the gate shut, the boat gone and the ferryman in a mood. `.repeat(4);

const REQUESTS = [
  undefined,
  { status: ATJ_STATUS.ACCEPTED, reply: 'We start on Sunday!' },
  { status: ATJ_STATUS.REJECTED },
  { status: ATJ_STATUS.UNLISTED },
];

/** What the screens of several features say about campaigns, chats and listings. */
export default function Campaigns() {
  return (
    <Page>
      <Section title="More options">
        <Menu name="Of a chat" options={ENTRIES} />
        <Menu
          name="Made when asked for"
          getOptions={getEntries}
          warning="Messages containing dice roll can not be edited"
        />
      </Section>
      {[SHORT, LONG].map(text => (
        <Section key={text.length} title="Pinned message, for players and for game masters" column>
          <View level="2" style={layout.stage}>
            <PinnedMessageView text={text} />
          </View>
          <View level="2" style={layout.stage}>
            <PinnedMessageView text={text} onEdit={press} />
          </View>
        </Section>
      ))}
      <Section title="Button of the main menu">
        {[0, 2, 42, 100].map(unread => (
          <DrawerIconView key={unread} unread={unread} />
        ))}
      </Section>
      <Section title="Read-only campaign">
        <ReadOnlyWarning />
      </Section>
      <Section title="Requests to join" column>
        {REQUESTS.map(request => (
          <LFPDescription key={request?.status ?? ''} atj={request} />
        ))}
      </Section>
      <Section title="Free seats">
        <LFPBadgePlayerSlots membersCount={2} playerSlots={4} />
        <LFPBadgePlayerSlots membersCount="X" />
        <LFPBadgePlayerSlots iconOnly />
      </Section>
    </Page>
  );
}

const layout = StyleSheet.create({ stage: { height: 84 } });
