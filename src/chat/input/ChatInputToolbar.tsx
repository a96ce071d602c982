import { useIsFocused } from '@react-navigation/native';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { logEvent } from '../../core/analytics';
import { FIELD_LIMITS, MESSAGE_STATUS } from '../../core/constants';
import { catchUnknownError, unknownError } from '../../core/errors';
import { checkPrivateChat } from '../../core/privateChat';
import { getUserId } from '../../core/store';
import { fsMessages, useCampaign, useUserCampaign } from '../../data/app';
import { t } from '../../i18n';
import { CHAT_DATA_STATUS, type ChatEdit } from '../../messaging/chats/chatData';
import { clearChatDataStatus, updateChatDataStatus } from '../../messaging/chats/chatDataRecord';
import { flushDraft, sendDraft } from '../../messaging/chats/drafts';
import { useChatDataSender } from '../../messaging/chats/useChatDataSender';
import { isGM, isOwner } from '../../messaging/permissions/roles';
import { editMessageText } from '../../messaging/queue/changes';
import { sendMessageImage, sendMessageText } from '../../messaging/queue/sending';
import { type ChatSender, DEFAULT_CHAT_SENDER, getSenderCharacter } from '../../messaging/senders/chatSender';
import { useCharacterSheet, useSheetTemplate } from '../../messaging/sheets/accessors';
import { unescapeText } from '../../messaging/text/escaping';
import { haveAttributes, haveMacros, haveRolls, SLASHES_CHAR } from '../../messaging/text/markers';
import { say } from '../../platform/say';
import { InputToolbar, useChatSuggestions } from '../../ui/input-toolbar';
import { canHover } from '../../ui/kit/pointer';
import { DiceRollerPad } from '../dice-pad';
import { TutorialMessage } from '../tutorial';
import { getCampaignUserLastMessage } from './lastMessage';
import { RemovedInput } from './RemovedInput';
import { useSendRight } from './useSendRight';
import { useTypingStamp } from './useTypingStamp';

interface Props {
  campaignId: string;
  isNewContact: boolean;
  hasMembersOnline: boolean;
  /** The draft that the chat was opened with. */
  recoveredMessage: string;
  /** Takes every change of the text. */
  setRecoveredMessage: (text: string) => void;
  onSenderChanged?: (chatSender: ChatSender) => void;
}

const saveEdit = async (campaignId: string, messageId: string, text: string, character?: string) => {
  const message = await fsMessages.doc(messageId).get();
  if (!message) throw new Error('The edited message is no longer on this device');
  const isChanged =
    unescapeText(message.text ?? '') !== text || (message.character || undefined) !== character;
  if (!isChanged) return;
  logEvent('CHAT_MESSAGE_EDITED');
  await editMessageText(campaignId, messageId, text, character, message);
  say(t('client:chat.message.marks.edited'));
};

const editLastMessage = async (campaignId: string) => {
  const message = await getCampaignUserLastMessage(campaignId);
  if (message?.status === MESSAGE_STATUS.PENDING) say(t('client:chat.message.marks.waiting'));
  else if (message) await updateChatDataStatus(campaignId, CHAT_DATA_STATUS.EDITING, message.key);
};

/** What is written under a chat, or why nothing can be. Mounted anew for each chat. */
export function ChatInputToolbar({ campaignId, isNewContact, recoveredMessage, ...rest }: Props) {
  const { canSend, contactId, obstacles } = useSendRight(campaignId, isNewContact);
  // Who is blocked and let in again finds their text.
  const writtenRef = useRef(recoveredMessage);
  return canSend ? (
    <Toolbar campaignId={campaignId} writtenRef={writtenRef} {...rest} />
  ) : (
    <RemovedInput contactId={contactId} {...obstacles} />
  );
}

function Toolbar({
  campaignId,
  hasMembersOnline,
  writtenRef,
  setRecoveredMessage,
  onSenderChanged,
}: Omit<Props, 'isNewContact' | 'recoveredMessage'> & { writtenRef: RefObject<string> }) {
  const [campaign] = useCampaign(campaignId);
  const [userCampaign] = useUserCampaign(campaignId);
  const [chatSender, saveSender] = useChatDataSender(campaignId, DEFAULT_CHAT_SENDER);
  const character = getSenderCharacter(chatSender);
  const [sheetTemplate] = useSheetTemplate(campaignId);
  const [sheet] = useCharacterSheet(campaignId, character);
  const suggestionsProps = useChatSuggestions({ campaign, sheetTemplate, character: sheet, userCampaign });
  const [isRolling, setRolling] = useState(false);
  const typing = useTypingStamp(campaignId, hasMembersOnline);
  useEffect(() => () => flushDraft(campaignId), [campaignId]);

  const getEventParams = () => {
    const userId = getUserId();
    return {
      isOwner: isOwner(campaign, userId),
      isGM: isGM(campaign, userId),
      contact: checkPrivateChat(campaignId),
      sender: chatSender.type,
    };
  };
  const changeSender = (next: ChatSender) => {
    logEvent('CHAT_CHANGED_CHARACTER', { type: next.type });
    onSenderChanged?.(next);
    saveSender(next);
  };
  const send = async (text: string, edit?: ChatEdit) => {
    typing.stop();
    const sending = edit
      ? saveEdit(campaignId, edit.messageId, text, character)
      : sendDraft(campaignId, text, character);
    if (!edit) {
      const holds = { macros: haveMacros(text), attributes: haveAttributes(text), rolls: haveRolls(text) };
      logEvent('CHAT_SEND_MESSAGE_TEXT', { ...getEventParams(), ...holds });
    }
    try {
      await sending;
      if (edit) await clearChatDataStatus(campaignId, edit.messageId, writtenRef.current);
    } catch (error) {
      unknownError(error, edit ? 'ChatInputToolbar onSend MessageUpdate' : 'ChatInputToolbar onSend Message');
      throw error;
    }
  };
  const sendImage = (image: string) => {
    logEvent('CHAT_SEND_MESSAGE_IMAGE', getEventParams());
    sendMessageImage(campaignId, image, character).catch(catchUnknownError('ChatInputToolbar onImage'));
  };

  const roll = (expression: string) => {
    setRolling(false);
    logEvent('CHAT_SEND_MESSAGE_DICE', getEventParams());
    sendMessageText(campaignId, SLASHES_CHAR + expression + SLASHES_CHAR, character).catch(
      catchUnknownError('ChatInputToolbar onRoll'),
    );
  };

  // On a phone the keyboard would come over what one wants to read.
  const hasKeys = useIsFocused() && canHover();
  const isPrivateChat = checkPrivateChat(campaignId);
  return (
    <>
      <DiceRollerPad
        campaignId={campaignId}
        visible={isRolling}
        onDismiss={() => setRolling(false)}
        sender={chatSender}
        onSenderChange={changeSender}
        onRoll={roll}
        isPrivateChat={isPrivateChat}
      />
      <InputToolbar
        campaignId={campaignId}
        chatSender={chatSender}
        onSenderChanged={changeSender}
        onSend={send}
        onDice={() => setRolling(true)}
        onImage={sendImage}
        onChange={text => {
          writtenRef.current = text;
          setRecoveredMessage(text);
        }}
        onTypingStart={typing.start}
        onTypingEnd={typing.stop}
        onEditLastMessage={() =>
          void editLastMessage(campaignId).catch(catchUnknownError('ChatInputToolbar onEditLastMessage'))
        }
        suggestionsProps={suggestionsProps}
        notice={goOnWriting => <TutorialMessage campaignId={campaignId} onNext={goOnWriting} />}
        hideSuggestionShortcuts={isPrivateChat}
        autoFocus={hasKeys}
        takesTyping={hasKeys}
        initialValue={writtenRef.current}
        maxLength={FIELD_LIMITS.MSG}
      />
    </>
  );
}
