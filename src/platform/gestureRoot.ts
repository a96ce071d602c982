/** Phones recognise gestures only inside it. */
export { GestureHandlerRootView as GestureRoot } from 'react-native-gesture-handler';
