export { DiceRollerPad } from './DiceRollerPad';
