import { useIsFocused } from '@react-navigation/native';
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useIsAnyDrawerOpen } from '../../app/navigation';
import { isIOS } from '../../core/env';
import { catchUnknownError } from '../../core/errors';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { getCanSendMessagesKey, useSyncData } from '../../core/syncData';
import { fsChatData } from '../../messaging/chats/references';
import { sendMessageImage } from '../../messaging/queue/sending';
import { getSenderCharacter } from '../../messaging/senders/chatSender';
import { FileDropZone } from '../../ui/images';
import { KeyboardAvoidingView, Screen, View } from '../../ui/kit';
import { ChatInputToolbar } from '../input/ChatInputToolbar';
import { ChatMessageList } from '../list/ChatMessageList';
import { ImageViewer } from '../message';
import { useUsersOnlineList } from './header/useUsersOnlineList';
import type { useChatState } from './useChatState';
import { useGivenCharacters } from './useGivenCharacters';

interface Props {
  campaignId: string;
  state: ReturnType<typeof useChatState>;
  areMessagesSeen: boolean;
  onMessagesSeen: () => void;
  /** The draft with which the chat opens. */
  recoveredMessage: string;
  setRecoveredMessage: (text: string) => void;
}

export function ChatContent({
  campaignId,
  state,
  areMessagesSeen,
  onMessagesSeen,
  recoveredMessage,
  setRecoveredMessage,
}: Props) {
  const { campaign, isNewContact, isDeleted, chatSettings } = state;
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const isAnyDrawerOpen = !!useIsAnyDrawerOpen();
  const currentUserId = useUserId() ?? '';
  const [canSend] = useSyncData(getCanSendMessagesKey(campaignId));

  useGivenCharacters(campaignId, campaign);

  const members = campaign?.membersArray;
  const others = useMemo(() => members?.filter(userId => userId !== currentUserId), [members, currentUserId]);
  const hasMembersOnline = useUsersOnlineList(others).includes(true);

  // Its bot is no member, but it types.
  const isTutorial = !!campaign?.protected?.tutorial;

  const sendDropped = async (image: string) => {
    // In the voice that the toolbar shows.
    const draft = await fsChatData.doc(campaignId).get();
    await sendMessageImage(campaignId, image, getSenderCharacter(draft?.sender));
  };
  return (
    <Screen level="2">
      <KeyboardAvoidingView flex behavior="padding" enabled={isIOS && isFocused && !isAnyDrawerOpen}>
        <FileDropZone
          disabled={!canSend || !isFocused}
          onImage={image =>
            void sendDropped(image).catch(catchUnknownError(`Chat dropped image ${campaignId}`))
          }
        >
          <ChatMessageList
            campaignId={campaignId}
            currentUserId={currentUserId}
            isNewContact={isNewContact}
            isDeleted={isDeleted}
            isAnyDrawerOpen={isAnyDrawerOpen}
            hasMembersOnline={hasMembersOnline || isTutorial}
            navigation={navigation}
            chatSettings={chatSettings}
            onMessagesSeen={onMessagesSeen}
          />
          {areMessagesSeen ? (
            <ChatInputToolbar
              campaignId={campaignId}
              isNewContact={isNewContact}
              hasMembersOnline={hasMembersOnline}
              recoveredMessage={recoveredMessage}
              setRecoveredMessage={setRecoveredMessage}
            />
          ) : (
            <View level="1" style={layout.toolbar} />
          )}
        </FileDropZone>
      </KeyboardAvoidingView>
      {areMessagesSeen && <ImageViewer />}
    </Screen>
  );
}

/** The room of an input with one line. */
const layout = StyleSheet.create({ toolbar: { height: 107 } });
