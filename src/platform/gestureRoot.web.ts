/** Browsers bring their own gestures: the phones' library would be a sixth of the first load. */
export { View as GestureRoot } from 'react-native';
