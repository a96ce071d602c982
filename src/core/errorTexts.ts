import get from 'lodash/get';
import { host } from './host';
import { checkIfNetworkError } from './networkErrors';

export const getGenericError = () => host.translate('client:template.errors.generic');
export const getAccessError = () => host.translate('client:template.errors.access');

/** For who can't know what went wrong: the one failure that they can mend themselves is named. */
export const getUnknownError = (error: unknown) =>
  checkIfNetworkError(error) ? host.translate('client:template.errors.network') : getGenericError();

/** Errors come from many libraries: nothing is known of their form. */
export const read = (value: unknown, path: string): unknown => get(value, path);
const isFilledText = (value: unknown): value is string => typeof value === 'string' && value !== '';

/** Takes the description out of a text such as "… error_description: wrong code}". */
export const getBrantelErrorMessage = <T>(text: T) => {
  if (!isFilledText(text)) return text;
  return /error_description: (.*)\}/.exec(text)?.[1] ?? text;
};

/** ": first; second" */
export const getBrantelErrorsFromDataArray = (data: unknown) => {
  const errors = read(data, 'data.errors');
  if (!Array.isArray(errors) || errors.length === 0) return '';
  return `: ${errors.map(error => (typeof error === 'string' ? error : read(error, 'message'))).join('; ')}`;
};

const getResponseMessage = (response: unknown, message: unknown) => {
  const data = read(response, 'data');
  if (typeof data === 'string') return data;
  const inner = read(data, 'data');
  if (typeof inner === 'string') return getBrantelErrorMessage(inner);
  const outer = read(data, 'Data.Message');
  if (outer) return outer;
  const description = read(data, 'description');
  if (isFilledText(description)) return description + getBrantelErrorsFromDataArray(data);
  return read(response, 'status') === 401 ? getAccessError() : message;
};

/** The text to show for any error. */
export const getErrorMessage = (error: unknown) => {
  const response = read(error, 'response');
  const message = read(error, 'message');
  const text = response ? getResponseMessage(response, message) : message;
  return isFilledText(text) ? text : getGenericError();
};
