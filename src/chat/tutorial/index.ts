export { TutorialMessage } from './TutorialMessage';
export { useFollowTutorial } from './useFollowTutorial';
export { useIsTutorialTyping } from './useTutorialStep';
