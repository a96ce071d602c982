export { DiceRollerPad, type DiceRollerPadProps } from './DiceRollerPad';
