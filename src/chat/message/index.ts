export { ChatMessage, type ChatMessageProps } from './ChatMessage';
export { ImageViewer, type ImageViewerProps } from './pictures/ImageViewer';
export type { ChatRow, ChatSettings } from './types';
