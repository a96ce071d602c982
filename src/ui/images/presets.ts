import { IMAGE_MAX_SIZES } from '../../core/constants';

/** What the editor makes of a picture. */
export interface EditorProps {
  /** Longest side of the result, in pixels. */
  maxSize: number;
  /** Width by height; without it the user cuts freely. */
  imageCropAspectRatio?: number;
  /** Shows what will be seen where the picture is drawn round. */
  hasCircleGuide?: boolean;
}

/** For the avatars of users, characters and campaigns. */
export const EDITOR_CHARACTER_AVATAR_PROPS: EditorProps = {
  maxSize: IMAGE_MAX_SIZES.CHARACTER_AVATAR,
  imageCropAspectRatio: 1,
  hasCircleGuide: true,
};

export const EDITOR_CHAT_MESSAGE_PROPS: EditorProps = { maxSize: IMAGE_MAX_SIZES.MESSAGE_IMAGE };
