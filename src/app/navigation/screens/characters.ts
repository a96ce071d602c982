/*
 * Maps the character and sheet template routes to screens that load on demand. Unlike the campaign
 * table, the entries share two loaders, one for each module, and differ in the export they pick.
 */
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

/**
 * A repeated import() of one module gives the same module, so the first character screen to load
 * brings the code of the other four.
 */
const loadCharacter = () => import('../../../characters');
const loadTemplate = () => import('../../../characters/template');

/**
 * CHARACTER, CHARACTER_SHEET_FIELD and FORMULA_FIELD have no title here, so draw gives them an
 * empty one unless the stack's details supply it.
 */
export const characterScreens = defineScreens({
  CAMPAIGN_SHEET_TEMPLATE: {
    title: 'client:sheetTemplate.title',
    component: lazyScreen(() => loadTemplate().then(code => code.CampaignSheetTemplate)),
  },
  CAMPAIGN_SHEET_TEMPLATE_PROPERTY: {
    title: 'client:sheetTemplate.edit.editProperty',
    component: lazyScreen(() => loadTemplate().then(code => code.CampaignSheetTemplateProperty)),
  },
  CAMPAIGN_SHEET_TEMPLATE_SECTION: {
    title: 'client:sheetTemplate.edit.editSection',
    component: lazyScreen(() => loadTemplate().then(code => code.CampaignSheetTemplateSection)),
  },
  CHARACTER: { component: lazyScreen(() => loadCharacter().then(code => code.CharacterScreen)) },
  CHARACTER_EDIT: {
    title: 'client:character.edit.characterOptions',
    component: lazyScreen(() => loadCharacter().then(code => code.CharacterEdit)),
  },
  CHARACTER_INVENTORY_ITEM: {
    title: 'client:characterInventory.headerTitle',
    component: lazyScreen(() => loadCharacter().then(code => code.CharacterInventoryField)),
  },
  CHARACTER_SHEET_FIELD: {
    component: lazyScreen(() => loadCharacter().then(code => code.CharacterSheetField)),
  },
  FORMULA_FIELD: { component: lazyScreen(() => loadCharacter().then(code => code.FormulaField)) },
});
