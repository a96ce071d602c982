import { EmailAuthProvider, fetchSignInMethodsForEmail } from 'firebase/auth';
import firebase from '../../core/cloud';
import { ERROR_CODES } from '../../core/errorCodes';
import { knownError, logError } from '../../core/errors';
import { handleServerError, type TellAtField } from '../../core/serverErrors';
import { t } from '../../i18n';
import { PROVIDERS } from './providers';

interface AuthFailure {
  code?: string;
  /** The address that a provider has named: from the kits of phones, and from the client. */
  email?: string;
  customData?: { email?: string };
}

const PASSWORD = EmailAuthProvider.PROVIDER_ID;

const getMethodName = (id: string) =>
  id === PASSWORD
    ? `${t('client:formLabels.email')}/${t('client:formLabels.password')}`
    : PROVIDERS[id]?.name;

const fetchMethods = (email: string) =>
  fetchSignInMethodsForEmail(firebase.auth(), email).catch((error: unknown) => {
    logError(error); // the failure of the sign-in itself is reported instead
    return [];
  });

/** Tells who has an account under the same address by which way they got in. True when it did. */
export const handleOtherSignInMethodos = async (failure: unknown, context: string, email?: string) => {
  const { code, customData, email: named } = failure as AuthFailure;
  const address = named ?? customData?.email ?? email;
  const methods = address ? await fetchMethods(address) : [];
  if (methods.length === 0) return false;
  if (code === ERROR_CODES.FIREBASE_AUTH_WRONG_PASSWORD && methods.includes(PASSWORD)) return false;
  const names = methods.map(getMethodName).filter(name => name !== undefined);
  const providers = names.join(` ${t('shared:common.or')} `);
  knownError(t(`shared:errors.${ERROR_CODES.ZUND_OTHER_CREDENTIALS}`, { providers }), context);
  return true;
};

const CANCELLED = new Set<string | undefined>([
  ERROR_CODES.FIREBASE_AUTH_USER_CANCELLED,
  ERROR_CODES.FIREBASE_AUTH_POPUP_CLOSED_BY_USER,
]);
const MAY_HAVE_OTHER_WAY = new Set<string | undefined>([
  ERROR_CODES.FIREBASE_AUTH_ACCOUNT_EXISTS_DIFFERENT_CREDENTIAL,
  ERROR_CODES.FIREBASE_AUTH_WRONG_PASSWORD,
]);

/** Reports a failed sign-in, unless the user has cancelled it, and gives the failure back. */
export const handleAuthErrors = async (
  failure: unknown,
  context: string,
  email?: string,
  tellAtField?: TellAtField,
) => {
  const { code } = failure as AuthFailure;
  if (CANCELLED.has(code)) return failure;
  const isReported =
    MAY_HAVE_OTHER_WAY.has(code) && (await handleOtherSignInMethodos(failure, context, email));
  if (!isReported) handleServerError(failure, context, tellAtField);
  return failure;
};
