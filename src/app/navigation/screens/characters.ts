import { comingSoon } from '../ComingSoonScreen';
import { defineScreens } from './defineScreens';

export const characterScreens = defineScreens({
  CAMPAIGN_SHEET_TEMPLATE: {
    title: 'client:sheetTemplate.title',
    component: comingSoon('file-text-outline'),
  },
  CAMPAIGN_SHEET_TEMPLATE_PROPERTY: {
    title: 'client:sheetTemplate.edit.editProperty',
    component: comingSoon('file-text-outline'),
  },
  CAMPAIGN_SHEET_TEMPLATE_SECTION: {
    title: 'client:sheetTemplate.edit.editSection',
    component: comingSoon('file-text-outline'),
  },
  CHARACTER: { component: comingSoon('person-outline') },
  CHARACTER_EDIT: { component: comingSoon('edit-outline', 'client:character.edit.characterOptions') },
  CHARACTER_INVENTORY_ITEM: {
    component: comingSoon('cube-outline', 'client:characterInventory.headerTitle'),
  },
  CHARACTER_SHEET_FIELD: {
    component: comingSoon('file-text-outline', 'client:character.sheet.editFieldValue'),
  },
  FORMULA_FIELD: { component: comingSoon('hash-outline', 'client:formulaExpression.header') },
});
