import { useState } from 'react';
import { DataHandlerView, type DataHandlerViewProps } from '../ui/data-handler';
import { Button, ListItem, Text, View } from '../ui/kit';
import Toast, { ToastContainer } from '../ui/kit/toast';
import BasicModal, {
  ANIMATIONS,
  confirm,
  DialogRoots,
  RawModal,
  SpinnerModal,
  select,
  setAppLoading,
} from '../ui/modal';
import { Page, Section } from './parts';

const LONG =
  'Beim Verlassen der Kampagne gehen alle Unterhaltungen, Charakterbögen und Würfelergebnisse verloren, die du mit deinen Mitspielerinnen und Mitspielern geteilt hast.';

const deleteSlowly = () => {
  const close = setAppLoading('Deleting character…');
  setTimeout(() => {
    close();
    Toast.success('Character deleted');
  }, 1500);
};

const ASK: Record<string, () => void> = {
  Confirm: () =>
    confirm({ title: 'Delete character', message: 'This cannot be undone.', onConfirm: deleteSlowly }),
  'Long texts': () =>
    confirm({
      title: 'Kampagne verlassen',
      message: LONG,
      confirmText: 'Kampagne verlassen',
      cancelText: 'Lieber doch nicht',
    }),
  'Far too long': () => confirm({ title: 'Rules', message: Array(30).fill(LONG).join('\n\n') }),
  Notice: () => confirm({ message: 'The campaign is full.', hideCancel: true }),
  Select: () =>
    select({
      title: 'Notifications',
      message: 'How long should this chat be silent?',
      options: ['For one hour', 'For eight hours', 'Until I turn it on again'].map(text => ({
        text,
        onSelect: () => Toast.info(text),
      })),
    }),
  'Many options': () =>
    select({
      options: Array.from({ length: 40 }, (_, i) => ({ text: `Option ${i + 1}`, onSelect: () => undefined })),
    }),
  Loading: () => void setTimeout(setAppLoading('Adding members…'), 2000),
  'Three in a row': () => {
    for (const title of ['First', 'Second', 'Third']) confirm({ title, message: 'One after another' });
  },
  'Cancelled loading between': () => {
    confirm({ title: 'Before', message: 'A loading request behind this one is taken back' });
    setAppLoading('Never shown')();
    confirm({ title: 'After', message: 'It held nobody up' });
  },
};

const TOASTS: Record<string, () => void> = {
  Success: () => Toast.success('Campaign created'),
  Error: () =>
    Toast.error(
      'This operation could not be performed. Please try again and if the problem persists, contact us.',
    ),
  Warning: () => Toast.warning('The campaign has no free seat'),
  Info: () => Toast.info('Copied to clipboard!'),
  'With a colour': () => Toast.success('Viruva updated', { color: 3 }),
};

function Animations() {
  const [shown, setShown] = useState<keyof typeof ANIMATIONS>();
  const [isSheetOpen, setSheetOpen] = useState(false);
  return (
    <Section title="Modals">
      {Object.values(ANIMATIONS).map(name => (
        <View key={name}>
          <Button size="small" appearance="outline" onPress={() => setShown(name)}>
            {name}
          </Button>
          <BasicModal visible={shown === name} animation={name} onDismiss={() => setShown(undefined)}>
            <Text>{name}</Text>
          </BasicModal>
        </View>
      ))}
      <Button size="small" appearance="outline" onPress={() => setSheetOpen(true)}>
        Swipe down
      </Button>
      <RawModal
        visible={isSheetOpen}
        animation={ANIMATIONS.SLIDE_UP}
        swipeDirection="down"
        onSwipeComplete={() => setSheetOpen(false)}
        onDismiss={() => setSheetOpen(false)}
        style={{ margin: 0, justifyContent: 'flex-end' }}
      >
        <View level="1" p={24} style={{ height: 260 }}>
          <Text>Swipe me away</Text>
        </View>
      </RawModal>
    </Section>
  );
}

const refetch = () => Toast.info('Again');
const CHATS = ['The long night'];
const STATES: Record<string, DataHandlerViewProps> = {
  Loading: { loading: true },
  Empty: { data: [], refetch },
  'Empty, loading again': { data: [], loading: true, refetch },
  'Empty, with texts of its own': {
    data: [],
    refetch,
    customProps: {
      emptyIconName: 'people-outline',
      emptyTitle: 'No campaigns yet',
      emptyText: 'Start one, or ask a game master to invite you.',
      retryButtonText: 'Create a campaign',
    },
  },
  Failed: { meta: { error: new Error('unavailable') }, refetch },
  'Failed, with a reason': { meta: { errors: ['You were removed from this campaign.'] } },
  Outdated: { data: CHATS, meta: { errors: ['offline'] }, refetch },
  'Outdated, loading again': { data: CHATS, meta: { errors: ['offline'], loading: true }, refetch },
  Content: { data: CHATS },
};

export default function Dialogs() {
  return (
    <>
      <Page>
        <Section title="Dialogs">
          {Object.entries(ASK).map(([name, ask]) => (
            <Button key={name} size="small" appearance="outline" onPress={ask}>
              {name}
            </Button>
          ))}
        </Section>
        <Section title="Toasts">
          {Object.entries(TOASTS).map(([name, show]) => (
            <Button key={name} size="small" appearance="outline" onPress={show}>
              {name}
            </Button>
          ))}
        </Section>
        <Animations />
        {Object.entries(STATES).map(([name, state]) => (
          <Section key={name} title={`Data: ${name}`} column>
            <DataHandlerView {...state}>
              <ListItem title="The long night" description="Anna: The door creaks open." />
            </DataHandlerView>
          </Section>
        ))}
        <Section title="Waiting panel" column>
          <View style={{ height: 140 }}>
            <SpinnerModal text="Loading picture" />
          </View>
        </Section>
      </Page>
      <DialogRoots />
      <ToastContainer />
    </>
  );
}
