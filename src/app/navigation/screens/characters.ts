import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

const loadCharacter = () => import('../../../characters');

export const characterScreens = defineScreens({
  CAMPAIGN_SHEET_TEMPLATE: {
    title: 'client:sheetTemplate.title',
    component: lazyScreen(() =>
      import('../../../characters/template/CampaignSheetTemplate').then(code => code.CampaignSheetTemplate),
    ),
  },
  CAMPAIGN_SHEET_TEMPLATE_PROPERTY: {
    title: 'client:sheetTemplate.edit.editProperty',
    component: lazyScreen(() =>
      import('../../../characters/template/CampaignSheetTemplateProperty').then(
        code => code.CampaignSheetTemplateProperty,
      ),
    ),
  },
  CAMPAIGN_SHEET_TEMPLATE_SECTION: {
    title: 'client:sheetTemplate.edit.editSection',
    component: lazyScreen(() =>
      import('../../../characters/template/CampaignSheetTemplateSection').then(
        code => code.CampaignSheetTemplateSection,
      ),
    ),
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
