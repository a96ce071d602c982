import { comingSoon } from '../ComingSoonScreen';
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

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
  CHARACTER: { component: comingSoon('person-outline') },
  CHARACTER_EDIT: { component: comingSoon('edit-outline', 'client:character.edit.characterOptions') },
  CHARACTER_INVENTORY_ITEM: {
    component: comingSoon('cube-outline', 'client:characterInventory.headerTitle'),
  },
  CHARACTER_SHEET_FIELD: {
    component: lazyScreen(() =>
      import('../../../characters/field/CharacterSheetField').then(code => code.CharacterSheetField),
    ),
  },
  FORMULA_FIELD: {
    component: lazyScreen(() =>
      import('../../../characters/formula/FormulaField').then(code => code.FormulaField),
    ),
  },
});
