export type { SuggestionsOptions } from '../../messaging/suggestions/types';
export { useChatSuggestions } from '../../messaging/suggestions/useChatSuggestions';
export { InputToolbar } from './InputToolbar';
export type { InputToolbarProps } from './types';
export { UnfilledNote } from './UnfilledNote';
