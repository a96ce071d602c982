export { ChatMessage } from './ChatMessage';
export { ImageViewer } from './pictures/ImageViewer';
export type { ChatRow, ChatSettings } from './types';
