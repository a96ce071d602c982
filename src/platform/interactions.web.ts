/** In place of a module of the stacks' library that takes all of React Native for this one name (`metro.config.js`). */
export { InteractionManager } from 'react-native';
