/** Pictures that people pick: `openImageSelector` anywhere, `AvatarPicker` in forms, `FileDropZone` around a chat. */
export { AvatarPicker, type AvatarPickerProps } from './AvatarPicker';
export { FileDropZone } from './FileDropZone';
export { type EditedImage, type ImageSelection, openImageEditor } from './openImageEditor';
export { type ImageSelectorOptions, openImageSelector } from './openImageSelector';
export { EDITOR_CHARACTER_AVATAR_PROPS, EDITOR_CHAT_MESSAGE_PROPS, type EditorProps } from './presets';
