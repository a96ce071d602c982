/*
 * Shows the contact of a private chat with a row of greetings, each of which is sent as an
 * ordinary text message. The chat comes from the selected route, not from props; from its id
 * follow both the contact and the key that tells whether the user may write. Until that key holds
 * true the buttons are disabled, faded and without a shadow.
 */
import { StyleSheet } from 'react-native';
import { catchUnknownError } from '../../../core/errors';
import { contactIdFromPrivateChatId } from '../../../core/privateChat';
import { useUserId } from '../../../core/store';
import { getCanSendMessagesKey, ROUTE_SELECTED_CAMPAIGN, useSyncData } from '../../../core/syncData';
import { useKept } from '../../../data/accessors/memo';
import { useTranslation } from '../../../i18n';
import { sendMessageText } from '../../../messaging/queue/sending';
import { AvatarUser } from '../../../ui/avatar';
import { Button, Text, useTheme, View } from '../../../ui/kit';
import { UserOnlyName } from '../../../ui/names';

/**
 * Each serves as React key, label and message text at once, so none may stand here twice.
 */
const GREETINGS = ['😃', '👋', '👊', '🤝', '🤟'];

/** In place of the first message of a private chat: each key sends a greeting. */
export function NewContactMessage() {
  const { t } = useTranslation();
  const { backgroundBasicColor1: ground } = useTheme();
  const userId = useUserId();
  const [shown] = useSyncData(ROUTE_SELECTED_CAMPAIGN);
  // An unset route becomes an empty string, which the test given to useKept turns down.
  const selected = shown ?? '';
  // None is selected while a popup stands over the chat.
  const chatId = useKept(selected, (_, next) => !!next);
  // Read for the kept chat, not for the selected one, so the buttons stay as they are under a
  // popup. An undefined value counts as no, because the checks below ask for true itself.
  const [canSend] = useSyncData(getCanSendMessagesKey(chatId));
  const contactId = contactIdFromPrivateChatId(userId, chatId) ?? undefined;
  // The rejection is handled here, which is why the press handler can drop the promise with void.
  const greet = (greeting: string) =>
    sendMessageText(chatId, greeting).catch(catchUnknownError('NewContactMessage'));
  return (
    <View align="center" style={layout.greeting}>
      <AvatarUser userId={contactId} size="huge" />
      <Text textAlign="center" appearance="hint" style={layout.text}>
        {t('client:chat.newContact', { user: <UserOnlyName userId={contactId} category="s1" /> })}
      </Text>
      <View row justify="space-evenly" style={layout.keys}>
        {GREETINGS.map(greeting => (
          <Button
            key={greeting}
            size="small"
            status="control"
            accessibilityLabel={greeting}
            disabled={canSend !== true}
            onPress={() => void greet(greeting)}
            style={[layout.key, { backgroundColor: ground }, canSend === true && layout.raised]}
          >
            <Text category="h4" style={canSend !== true && layout.off}>
              {greeting}
            </Text>
          </Button>
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  greeting: { marginTop: 50, marginHorizontal: 15, gap: 20 },
  text: { maxWidth: 380 },
  keys: { width: '100%', maxWidth: 420 },
  key: { width: 52, height: 44, paddingHorizontal: 0 },
  raised: { boxShadow: '0 1px 3px rgba(46, 42, 51, 0.16)' },
  off: { opacity: 0.4 },
});
