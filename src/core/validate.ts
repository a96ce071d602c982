import groupBy from 'lodash/groupBy';
import mapValues from 'lodash/mapValues';
import validateJs from 'validate.js';
import { host } from './host';

/** Made when the rule fails, so that it follows the language in force. */
type Message = string | (() => string);
interface Rule {
  message?: Message;
}

export interface FieldRules {
  presence?: Rule & { allowEmpty?: boolean };
  length?: Rule & { minimum?: number; maximum?: number };
  /** The value must be none of these. */
  exclusion?: Rule & { within: readonly unknown[] };
  /** The value must be one of these. */
  inclusion?: Rule & { within: readonly unknown[] };
  /** The value must equal that of another field. */
  equality?: Rule & { attribute: string };
  /** The whole text must match. */
  format?: Rule & { pattern: RegExp };
}

/** By field; a dot reaches into a nested record. */
export type Constraints = Readonly<Record<string, FieldRules>>;
export type ValidationErrors = Record<string, string[]>;

export const translated = (key: string) => () => host.translate(key);

export const presence = { allowEmpty: false, message: translated('shared:common.required') };

interface Failure {
  attribute: string;
  validator: string;
  error: string;
}

/** What is missing has no other faults: nobody needs to hear that nothing is no e-mail address. */
const tellOnce = (failures: Failure[]) => {
  const missing = failures.filter(({ validator }) => validator === 'presence');
  return (missing.length > 0 ? missing : failures).map(({ error }) => error);
};

/** The failing fields with their messages, or nothing when every rule passes. Only `presence` minds a missing value. */
export const validate = (
  values: object,
  constraints: Constraints,
  options?: object,
): ValidationErrors | undefined => {
  const settings = { fullMessages: false, ...options, format: 'detailed' };
  const failures = validateJs(values, constraints, settings) as Failure[] | undefined;
  return failures && mapValues(groupBy(failures, 'attribute'), tellOnce);
};
