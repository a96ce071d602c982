import { memo } from 'react';
import { StyleSheet } from 'react-native';
import lfp from '../../../common/assets/images/menu/lfp.png';
import { CHAT_STATUS, CHAT_TYPES, type ChatStatus, type ChatType } from '../../core/chatEnums';
import { useToday } from '../../core/today';
import { useTranslation } from '../../i18n';
import { Icon, Image, Spinner, Text, useTheme, View } from '../../ui/kit';
import { getFormattedChatDate } from './chatDate';
import { Mark } from './Mark';

interface Props {
  type: ChatType;
  status: ChatStatus;
  lastActivityAt?: Date;
  isMuted: boolean;
  isLookingForPlayers?: boolean;
  /** There is something to read, and the user wants to hear of it. */
  isCalling: boolean;
}

/** The lower right corner of a row. */
export const ChatItemRight = memo(function ChatItemRight({
  type,
  status,
  lastActivityAt,
  isMuted,
  isLookingForPlayers,
  isCalling,
}: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const today = useToday();
  if (status === CHAT_STATUS.LOADING) return <Spinner size="tiny" />;
  const isRequest = type === CHAT_TYPES.ATJ;
  return (
    <View row align="center" style={layout.marks}>
      {!isRequest && isLookingForPlayers && (
        <Mark name={t('shared:terms.lookingForPlayers')}>
          <Image source={lfp} size={14} tintColor={theme.textHintColor} />
        </Mark>
      )}
      {!isRequest && isMuted && (
        <Mark name={t('client:campaign.settings.muted')}>
          <Icon name="bell-off" size={10} />
        </Mark>
      )}
      <Text
        category="s2"
        appearance="hint"
        status={isCalling && !isRequest ? 'info' : undefined}
        style={layout.date}
      >
        {getFormattedChatDate(lastActivityAt, today)}
      </Text>
    </View>
  );
});
ChatItemRight.displayName = 'ChatItemRight';

const layout = StyleSheet.create({ marks: { gap: 4 }, date: { fontSize: 12, lineHeight: 18 } });
