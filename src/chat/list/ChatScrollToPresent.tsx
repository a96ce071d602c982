import { memo, type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { MAX_MESSAGES_BADGE } from '../../core/clientConstants';
import { isWeb } from '../../core/env';
import { useKept } from '../../data/accessors/memo';
import { useChatUnreadCount } from '../../data/app';
import { useTranslation } from '../../i18n';
import { goOnWriting } from '../../ui/input-toolbar/useTypingAnywhere';
import { AnimatedView, Icon, Text, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { enterLog } from '../../ui/kit/walkRows';
import { useClosedAfterDelay } from '../../ui/theme/motion';

interface Props {
  campaignId: string;
  loading: boolean;
  isAtBottom: boolean;
  onPressScrollToPresent: () => void;
  onPressScrollToLastUnread: () => void;
}

/** What the texts take; the plural stays right above the limit. */
export const getShownUnreadCount = (count: number) => ({
  formattedUnreadCount: count >= MAX_MESSAGES_BADGE ? `${MAX_MESSAGES_BADGE}+` : count,
  unreadCount: Math.min(count, MAX_MESSAGES_BADGE),
});

const getAnimation = (isShown: boolean) => (isShown ? 'fadeInUp' : 'fadeOutDown');

/** Over the lower right corner of the messages, while the user reads older ones. */
export const ChatScrollToPresent = memo(function ChatScrollToPresent({
  campaignId,
  loading,
  isAtBottom,
  onPressScrollToPresent,
  onPressScrollToLastUnread,
}: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [count] = useChatUnreadCount(campaignId);
  // On its way out the tab still says how many there were.
  const shownCount = useKept(count, (_, next) => next > 0);
  const isShown = !loading && !isAtBottom;
  const isGone = useClosedAfterDelay(isShown);
  const hasNew = count > 0;
  const isNewGone = useClosedAfterDelay(hasNew);
  if (isGone) return null;
  const ink = theme.colorBasic100;
  const goToPresent = () => {
    onPressScrollToPresent();
    // The button goes, and would leave the keys to what stands beside it.
    goOnWriting();
  };
  const goToUnread = () => {
    onPressScrollToLastUnread();
    if (isWeb) enterLog();
  };
  return (
    <AnimatedView
      animation={getAnimation(isShown)}
      pointerEvents={isShown ? 'box-none' : 'none'}
      style={layout.tabs}
    >
      {!isNewGone && (
        <AnimatedView animation={getAnimation(hasNew)}>
          <Tab color={theme.colorDanger600} onPress={goToUnread}>
            <Text category="c2" color={ink}>
              {t('client:chat.scrollToPresent.newMessages', getShownUnreadCount(shownCount))}
            </Text>
          </Tab>
        </AnimatedView>
      )}
      <Tab
        color={theme.colorPrimary500}
        label={t('client:chat.scrollToPresent.goToNewest')}
        onPress={goToPresent}
      >
        <Text category="c2" color={ink}>{`${t('client:chat.scrollToPresent.go')} `}</Text>
        <Icon name="arrowhead-down" size={10} fill={ink} />
      </Tab>
    </AnimatedView>
  );
});
ChatScrollToPresent.displayName = 'ChatScrollToPresent';

interface TabProps {
  color?: string;
  /** By ear, where the words in it say too little. */
  label?: string;
  onPress: () => void;
  children: ReactNode;
}

const Tab = ({ color, label, onPress, children }: TabProps) => {
  const [isHovered, setHovered] = useState(false);
  return (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel={label}
      hitSlop={TOUCH_MARGIN}
      onPress={onPress}
    >
      <View
        row
        align="center"
        onPointerEnter={() => setHovered(true)}
        onPointerLeave={() => setHovered(false)}
        style={[layout.tab, { backgroundColor: color, opacity: isHovered ? 1 : 0.9 }]}
      >
        {children}
      </View>
    </TouchableOpacity>
  );
};

const TOUCH_MARGIN = { top: 12 };

const layout = StyleSheet.create({
  tabs: { position: 'absolute', right: 15, bottom: 0, flexDirection: 'row', alignItems: 'flex-end', gap: 15 },
  tab: {
    height: 32,
    paddingHorizontal: 12,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
  },
});
