import type { Feature } from '../feature';
import { deleteMessage, removePicture } from './deleteMessage';
import { sendMessage } from './sendMessage';
import { updateMessage } from './updateMessage';

export const messages = {
  direct: { sendMessage },
  forUsers: {
    MESSAGE_DELETE: deleteMessage,
    MESSAGE_UPDATE: updateMessage,
  },
  jobs: { removePicture },
} satisfies Feature;
