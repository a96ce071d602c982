/** The screens of a character's stack in one piece of code: what shows a character can also edit it when the network is gone. */
export { CharacterEdit } from './edit/CharacterEdit';
export { CharacterSheetField } from './field/CharacterSheetField';
export { FormulaField } from './formula/FormulaField';
export { CharacterInventoryField } from './inventory/CharacterInventoryField';
export { CharacterScreen } from './screen/CharacterScreen';
