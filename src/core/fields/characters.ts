/** campaigns/{campaignId}/characters/{characterId}, its sheet entries and its inventory items. */
export const CHARACTERS_FIELDS = {
  AVATAR_URL: 'avatarUrl',
  CHANGE_USER_ID: '_changeUserId', // who wrote last
  COLOR: 'color', // an index into `CHAR_COLORS` or a colour
  DELETED: 'deleted',
  INVENTORY: 'inventory', // item id to an item
  INVENTORY_ORDER: 'inventoryOrder',
  NAME: 'name',
  PLAYERS: 'players', // user id to true; empty for an NPC
  SHEET: 'sheet', // template item id to an entry of the next five
  SHEET_FORMULA: 'formula',
  SHEET_MODIFIER: 'modifier',
  SHEET_MOD_FORMULA: 'modFormula',
  SHEET_VALUE: 'value',
  SHEET_DEFAULT: 'default', // follows the template until the user edits it
  INVENTORY_ID: 'id',
  INVENTORY_DESCRIPTION: 'description',
  INVENTORY_VALUE: 'value',
  INVENTORY_MODIFIER: 'modifier',
  INVENTORY_NAME: 'name',
  INVENTORY_QUANTITY: 'quantity',
  UPDATED_AT: 'updatedAt',
} as const;

/** An entry of a character's change log, written by the server. */
export const CHARACTER_CHANGES_FIELDS = {
  CREATED_AT: 'createdAt',
  USER_ID: 'userId',
  OLD: 'old',
  NEW: 'new',
  CHANGED_FIELDS: 'changedFields',
  SHEET_TEMPLATE_MAP: 'sheetTemplateMap',
  SHEET_TEMPLATE_MAP_ID: 'id',
  SHEET_TEMPLATE_MAP_CAMPAIGN_ID: 'campaignId',
} as const;

/** campaigns/{campaignId}/sheetTemplates/{campaignId} and its items. */
export const SHEET_TEMPLATES_FIELDS = {
  MEMBERS_ARRAY: 'membersArray',
  COMPRESSED_ST: 'compressedST',
  LOCKED_IDS: 'lockedIds', // of the locked items
  SHEET_TEMPLATE: 'sheetTemplate', // the ordered items; the other keys name their fields
  SHEET_TEMPLATE_DEFAULT_VALUE: 'defaultValue',
  SHEET_TEMPLATE_DESCRIPTION: 'description',
  SHEET_TEMPLATE_ID: 'id',
  SHEET_TEMPLATE_HAVE_MODIFIER: 'haveModifier',
  SHEET_TEMPLATE_HIDDEN: 'hidden', // from all but the GM and the character's players
  SHEET_TEMPLATE_LABEL: 'label',
  SHEET_TEMPLATE_REFERENCE: 'ref', // absent: the label in kebab case
  SHEET_TEMPLATE_LOCKED: 'locked', // players see it and can't edit it
  SHEET_TEMPLATE_TYPE: 'type',
} as const;
