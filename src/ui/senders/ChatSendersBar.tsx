import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import {
  PanResponder,
  type ScrollView as PlatformScrollView,
  type View as PlatformView,
  StyleSheet,
} from 'react-native';
import { isWeb } from '../../core/env';
import { CHAT_WIDTH } from '../../core/layout';
import { IS_ANY_DRAWER_OPEN, useSyncData } from '../../core/syncData';
import { useUserCampaign } from '../../data/app';
import { type ChatSender, getSenderCharacter } from '../../messaging/senders/chatSender';
import { useLatest } from '../form/fieldHooks';
import { AnimatedView, SideScroll, Text, useTheme, View } from '../kit';
import type { Keyframes } from '../kit/animation/keyframes';
import { moveFocusWithArrows } from '../kit/keys';
import { useClosedAfterDelay } from '../theme/motion';
import { useBackButton } from '../useBackButton';
import { Characters, GM, Me } from './groups';
import { ChosenVoice, type OnSenderSelected } from './selection';

const SWIPE = 20;
const NAME_MS = 2000;
const NAME: Keyframes = {
  0: { opacity: 0, scale: 0 },
  0.2: { opacity: 1, scale: 1 },
  0.8: { opacity: 1, scale: 1 },
  0.9: { opacity: 0.3, scale: 1 },
  1: { opacity: 0, scale: 1 },
};

export interface ChatSendersBarProps {
  isOpen: boolean;
  campaignId: string;
  /** Marked among the others. */
  chatSender?: ChatSender;
  onSenderChange: OnSenderSelected;
  /** The bar was swiped down, or the back button pressed. */
  onDismiss?: () => void;
  hideCharactersToolbar?: boolean;
}

const useSwipeDown = (onDismiss?: () => void) => {
  const latest = useLatest(onDismiss);
  const [responder] = useState(() => {
    const isDown = (_: unknown, { dx, dy }: { dx: number; dy: number }) =>
      Math.floor(dy) > SWIPE && Math.floor(dy) > Math.abs(dx);
    return PanResponder.create({
      onMoveShouldSetPanResponderCapture: isDown,
      onPanResponderMove: (event, movement) => {
        if (isDown(event, movement)) latest.current?.();
      },
    });
  });
  return responder.panHandlers;
};

/** Who has opened the tray by a key chooses by keys; a pointer leaves the focus in the text. */
const goOnFromOpener = (voice: PlatformView) => {
  if (isWeb && document.activeElement?.ariaExpanded === 'true') voice.focus();
};

/** The voices of a campaign in which the next message can speak. */
export function ChatSendersBar({ isOpen, ...rest }: ChatSendersBarProps): ReactNode {
  return useClosedAfterDelay(isOpen) ? null : <Tray isOpen={isOpen} {...rest} />;
}

function Tray({
  isOpen,
  campaignId,
  chatSender,
  onSenderChange,
  onDismiss,
  hideCharactersToolbar,
}: ChatSendersBarProps) {
  const [record] = useUserCampaign(campaignId);
  const staysOpen = !!record?.showCharacterName;
  const [chosen, setChosen] = useState<{ name: string; at: number }>();
  const panHandlers = useSwipeDown(onDismiss);
  const isInFront = useIsFocused();
  const [isBelowDrawer] = useSyncData(IS_ANY_DRAWER_OPEN);
  // One that is always there is no step on the way back.
  useBackButton(isOpen && !staysOpen && isInFront && !isBelowDrawer && !!onDismiss, onDismiss);
  if (!isOpen && chosen) setChosen(undefined);

  const latest = useLatest({ onSenderChange, staysOpen });
  const select = useCallback<OnSenderSelected>(
    (sender, type) => {
      latest.current.onSenderChange(sender, type);
      const name = typeof sender === 'object' && sender.name;
      if (latest.current.staysOpen) setChosen(name ? { name, at: Date.now() } : undefined);
    },
    [latest],
  );

  const scroll = useRef<PlatformScrollView>(null);
  const row = useRef<PlatformView>(null);
  const chosenVoice = useRef<PlatformView>(null);
  const width = useRef(0);
  const scrollToChosen = useCallback(() => {
    if (!chosenVoice.current || !row.current || !width.current) return;
    chosenVoice.current.measureLayout(row.current, (x, _y, voiceWidth) =>
      scroll.current?.scrollTo({ x: x + voiceWidth / 2 - width.current / 2, animated: false }),
    );
  }, []);
  const reveal = useCallback(
    (voice: PlatformView) => {
      chosenVoice.current = voice;
      scrollToChosen();
      goOnFromOpener(voice);
    },
    [scrollToChosen],
  );
  const code = getSenderCharacter(chatSender);
  const isMarked = !!chatSender;
  const selection = useMemo(() => (isMarked ? { code, reveal } : undefined), [code, isMarked, reveal]);

  return (
    // In a place of its own: what one answers stays in sight.
    <AnimatedView animation={isOpen ? 'fadeInUp' : 'fadeOutDown'}>
      <SideScroll
        ref={scroll}
        takesWheel
        keyboardShouldPersistTaps="always"
        onLayout={({ nativeEvent }) => {
          width.current = nativeEvent.layout.width;
          scrollToChosen();
        }}
        style={layout.column}
        {...panHandlers}
      >
        <ChosenVoice.Provider value={selection}>
          <View ref={row} row {...moveFocusWithArrows} style={layout.groups}>
            <Me onSenderSelected={select} />
            <GM campaignId={campaignId} onSenderSelected={select} />
            <Characters
              campaignId={campaignId}
              onSenderSelected={select}
              hideCharactersToolbar={hideCharactersToolbar}
            />
          </View>
        </ChosenVoice.Provider>
      </SideScroll>
      {chosen && <ChosenName key={chosen.at} name={chosen.name} />}
    </AnimatedView>
  );
}

const ChosenName = ({ name }: { name: string }) => {
  const theme = useTheme();
  return (
    <View center aria-hidden style={layout.nameArea}>
      <AnimatedView animation={NAME} duration={NAME_MS}>
        <View style={[layout.name, { backgroundColor: theme.colorBasic800 }]}>
          <Text category="s1" color={theme.colorBasic100}>
            {name}
          </Text>
        </View>
      </AnimatedView>
    </View>
  );
};

const layout = StyleSheet.create({
  column: { width: '100%', maxWidth: CHAT_WIDTH, alignSelf: 'center', flexGrow: 0 },
  // What scrolls sideways cuts off what stands out, as the frame of the focus does.
  groups: { paddingHorizontal: 10, paddingVertical: 8, gap: 12 },
  nameArea: { position: 'absolute', inset: 0, pointerEvents: 'none' },
  name: { paddingHorizontal: 16, paddingVertical: 6, borderRadius: 20 },
});
