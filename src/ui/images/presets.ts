import { IMAGE_MAX_SIZES } from '../../core/constants';
import type { EditorProps } from '../../core/sharedValues';

/** For the avatars of users, characters and campaigns. */
export const EDITOR_CHARACTER_AVATAR_PROPS: EditorProps = {
  maxSize: IMAGE_MAX_SIZES.CHARACTER_AVATAR,
  imageCropAspectRatio: 1,
  hasCircleGuide: true,
};

export const EDITOR_CHAT_MESSAGE_PROPS: EditorProps = {
  maxSize: IMAGE_MAX_SIZES.MESSAGE_IMAGE,
  isSent: true,
};
