import { CHAT_TYPES } from '../../../core/chatEnums';
import { useNavigation } from '../../../core/navigation';
import { contactIdFromPrivateChatId } from '../../../core/privateChat';
import { useUserId } from '../../../core/store';
import { useUser } from '../../../data/app';
import { ChatHeader } from './ChatHeader';

interface Props {
  /** The private chat's. */
  campaignId: string;
  isNewContact: boolean;
}

export function PrivateChatHeader({ campaignId, isNewContact }: Props) {
  const navigation = useNavigation();
  const userId = contactIdFromPrivateChatId(useUserId(), campaignId) ?? '';
  const [user] = useUser(userId, isNewContact);
  const code = user?.protected?.code;
  return (
    <ChatHeader
      type={CHAT_TYPES.PRIVATE_CHAT}
      userId={userId}
      title={user?.name}
      subtitle={code && `#${code}`}
      onPress={() =>
        navigation.navigate('USER_STACK_POPUP', { screen: 'USER_PUBLIC_PROFILE', params: { userId } })
      }
    />
  );
}
