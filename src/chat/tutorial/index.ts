export { TutorialMessage } from './TutorialMessage';
export { useIsTutorialTyping } from './useTutorialStep';
