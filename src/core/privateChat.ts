import { PRIVATE_SEPARATOR } from './constants';

type Id = string | null | undefined;

/** The chat of two users is a campaign under this id, whoever of them asks for it. */
export const getPrivateChatId = (userId: Id, otherUserId: Id) => {
  if (!userId || !otherUserId || userId === otherUserId) return null;
  return (userId < otherUserId ? [userId, otherUserId] : [otherUserId, userId]).join(PRIVATE_SEPARATOR);
};

export const contactIdFromPrivateChatId = (ownUserId: Id, chatId: Id) => {
  if (!ownUserId || !chatId) return null;
  const [first = '', second = '', ...more] = chatId.split(PRIVATE_SEPARATOR);
  if (!chatId.includes(PRIVATE_SEPARATOR) || more.length > 0) return null;
  return first === ownUserId ? second : first;
};

export const checkPrivateChat = (chatId: Id) => !!chatId?.includes(PRIVATE_SEPARATOR);
