import kebabCase from 'lodash/kebabCase';
import { CHARACTER_SHEET_FIELD_TYPES, EMAIL_PATTERN, FIELD_LIMITS } from './constants';
import {
  CHARACTERS_FIELDS,
  LFP_FIELDS,
  SHEET_TEMPLATES_FIELDS,
  USER_AUTH_FIELDS,
  USER_FIELDS,
  USER_PRIVATE_FIELDS,
} from './fields';
import { type Constraints, type FieldRules, presence, translated } from './validate';

export * from './validate';

const required: FieldRules = { presence };

const sameAs = (attribute: string): FieldRules => ({
  equality: { attribute, message: translated('client:constraints.passwordsNotMatch') },
});

const formula: FieldRules = {
  length: {
    maximum: FIELD_LIMITS.SHEET_FORMULA,
    message: translated('client:constraints.formulaMaximumSize'),
  },
};

/** Rules of one field: for every form that makes an account or lets into one. */
export const EMAIL: FieldRules = {
  format: { pattern: EMAIL_PATTERN, message: translated('shared:errors.auth/invalid-email') },
  presence,
};
/** Rules of one field. */
export const PASSWORD: FieldRules = {
  length: { minimum: 6, maximum: 30, message: translated('client:constraints.passwordLength') },
};

export const CHARACTER_EDIT: Constraints = { [CHARACTERS_FIELDS.NAME]: required };

export const CHARACTER_SHEET_FIELD: Constraints = {
  [CHARACTERS_FIELDS.SHEET_FORMULA]: formula,
  [CHARACTERS_FIELDS.SHEET_MOD_FORMULA]: formula,
};

export const NAMED_CHARACTER_CREATE: Constraints = { name: required };

export const CAMPAIGN_EDIT_INFO: Constraints = { name: required };

export const CAMPAIGN_MACRO_EDIT: Constraints = {
  name: required,
  value: {
    presence,
    length: {
      maximum: FIELD_LIMITS.MACRO_VALUE,
      message: translated('client:constraints.exceedsMaximumSize'),
    },
  },
};

export const LFP_SETTINGS: Constraints = {
  [LFP_FIELDS.TYPE]: required,
  [LFP_FIELDS.DESCRIPTION]: required,
  [LFP_FIELDS.LANGUAGE]: required,
  agree: { inclusion: { within: [true], message: translated('client:constraints.agreeBeforeListing') } },
};

export const CONTACT_US: Constraints = { email: required, text: required };

export const USER_EDIT_PROFILE: Constraints = {
  [USER_FIELDS.NAME]: required,
  confirmNewPassword: sameAs('newPassword'),
};

export const CHANGE_PASSWORD: Constraints = {
  currentPassword: required,
  newPassword: required,
  confirmNewPassword: { presence, ...sameAs('newPassword') },
};

export const RESET_PASSWORD: Constraints = { email: required };

export const EMAIL_SIGN_UP: Constraints = {
  email: EMAIL,
  password: required,
  confirmPassword: { presence, ...sameAs('password') },
};

export const VERIFY_MOBILE_NUMBER: Constraints = {
  number: {
    presence,
    // Not as a number: "-5" and "1e3" are whole ones too, and a first zero counts.
    format: { pattern: /\d+/, message: translated('client:constraints.invalidPhoneNumber') },
  },
};

interface TemplateItem {
  id?: string;
  type?: string;
  ref?: string | null;
  label?: string | null;
}

const isSection = (item: TemplateItem) => item.type === CHARACTER_SHEET_FIELD_TYPES.SECTION;

/** The items of a template without the one that is edited, which has no place yet when it is new. */
const getOthers = (position: number, template: readonly TemplateItem[]) => {
  const edited = template[position]?.id;
  return template.filter(item => item.id !== edited);
};

/** The form checks a copy of its values with the name in kebab case: names that differ only in case or spacing collide. */
export const getInventoryItemConstraints = (
  inventory: Readonly<Record<string, { name?: string | null }>> | null | undefined,
  itemId?: string,
): Constraints => {
  const others = Object.entries(inventory ?? {}).filter(([id]) => id !== itemId);
  return {
    [CHARACTERS_FIELDS.INVENTORY_NAME]: {
      presence,
      exclusion: {
        within: others.map(([, item]) => kebabCase(item.name ?? '')),
        message: translated('client:constraints.characterItemSameName'),
      },
    },
  };
};

/** The form checks a copy of its values with `ref` filled in by the same rule. */
export const getSheetTemplatePropertyConstraints = (
  position: number,
  template: readonly TemplateItem[],
): Constraints => {
  const others = getOthers(position, template).filter(item => !isSection(item));
  const defaultValue = SHEET_TEMPLATES_FIELDS.SHEET_TEMPLATE_DEFAULT_VALUE;
  return {
    [SHEET_TEMPLATES_FIELDS.SHEET_TEMPLATE_LABEL]: required,
    [SHEET_TEMPLATES_FIELDS.SHEET_TEMPLATE_REFERENCE]: {
      exclusion: {
        within: others.map(item => item.ref || kebabCase(item.label ?? '')),
        message: translated('client:constraints.propertySameRef'),
      },
    },
    [SHEET_TEMPLATES_FIELDS.SHEET_TEMPLATE_TYPE]: required,
    [`${defaultValue}.${CHARACTERS_FIELDS.SHEET_FORMULA}`]: formula,
    [`${defaultValue}.${CHARACTERS_FIELDS.SHEET_MOD_FORMULA}`]: formula,
  };
};

export const getSheetTemplateSectionConstraints = (
  position: number,
  template: readonly TemplateItem[],
): Constraints => ({
  [SHEET_TEMPLATES_FIELDS.SHEET_TEMPLATE_LABEL]: {
    presence,
    exclusion: {
      within: getOthers(position, template)
        .filter(isSection)
        .map(item => item.label),
      message: translated('client:constraints.sectionSameName'),
    },
  },
});

/** First set-up of an account. */
export const getInitialSetupConstraints = (hasEmail: boolean): Constraints => ({
  [USER_FIELDS.NAME]: required,
  [USER_PRIVATE_FIELDS.USERNAME]: required,
  // A box that was ticked and unticked holds false, which counts as present.
  terms: { presence, inclusion: { within: [true], message: presence.message } },
  ...(hasEmail ? {} : { [USER_AUTH_FIELDS.EMAIL]: EMAIL }),
});
