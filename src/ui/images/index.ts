/** Pictures that people pick: `openImageSelector` anywhere, `AvatarPicker` in forms, `FileDropZone` around a chat. */
export { AvatarPicker } from './AvatarPicker';
export { FileDropZone } from './FileDropZone';
export { openImageEditor } from './openImageEditor';
export { openImageSelector } from './openImageSelector';
export { EDITOR_CHARACTER_AVATAR_PROPS, EDITOR_CHAT_MESSAGE_PROPS } from './presets';
