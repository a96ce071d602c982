export { ChatHelp } from './ChatHelp';
export { DiceSpecification } from './DiceSpecification';
