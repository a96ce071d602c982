import type { Feature } from '../feature';
import { deleteMessage } from './deleteMessage';
import { sendMessage } from './sendMessage';
import { updateMessage } from './updateMessage';

export const messages = {
  direct: { sendMessage },
  forUsers: {
    MESSAGE_DELETE: deleteMessage,
    MESSAGE_UPDATE: updateMessage,
  },
} satisfies Feature;
