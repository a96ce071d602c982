/*
 * Gathers the account operations into one object, grouped by who may call them and when they run.
 * The steps of a sign-up are open to an account that has not been let in yet, while the calls for
 * users are refused until then. Jobs and sweeps are not called by users but run later on the
 * server.
 */
import type { Feature } from '../feature';
import { blockMarks } from './blockMarks';
import { blockUser } from './blockUser';
import { checkEmailVerification } from './checkEmailVerification';
import { confirmLegalAge } from './confirmLegalAge';
import { findByUsername } from './findByUsername';
import { initialSetup } from './initialSetup';
import { nameCodes } from './nameCodes';
import { checkPhoneNumber, confirmPhoneNumber, removePhoneNumber } from './phone';
import { forgetNumber, releaseNumbers } from './phoneNumbers';
import { quitSignUp } from './quitSignUp';
import { readSettings } from './readSettings';
import { removeFeedback, sendFeedback } from './sendFeedback';
import { setBadgeCount } from './setBadgeCount';
import { downloadTranslation, getTranslations } from './translations';
import { updateNotifications } from './updateNotifications';
import { updateSupporter } from './updateSupporter';
import { updateUser } from './updateUser';

/**
 * Callers use the keys, not the function names. In the groups written in shorthand the two are
 * one, so renaming `sendFeedback` there changes the call as well.
 */
export const account = {
  forAccounts: {
    USER_INITIAL_SETUP: initialSetup,
    USER_CHECK_EMAIL_VERIFICATION: checkEmailVerification,
    USER_QUIT_SIGN_UP: quitSignUp,
  },
  directForAnyone: { readSettings, sendFeedback },
  // One after the other: if the first fails, the feedback stays until the deletion is run again.
  endAccount: async call => {
    await releaseNumbers(call);
    await removeFeedback(call);
  },
  forUsers: {
    PHONE_NUMBER_CHECK: checkPhoneNumber,
    PHONE_NUMBER_CONFIRM: confirmPhoneNumber,
    PHONE_NUMBER_REMOVE: removePhoneNumber,
    TRANSLATION_DOWNLOAD: downloadTranslation,
    TRANSLATION_GET_ALL: getTranslations,
    USER_BLOCK: blockUser,
    USER_FIND_BY_USERNAME: findByUsername,
    USER_LEGAL_AGE_CONFIRM: confirmLegalAge,
    USER_NOTIF_UPDATE: updateNotifications,
    USER_PATREON_UPDATE: updateSupporter,
    USER_SET_BADGE_COUNT: setBadgeCount,
    USER_UPDATE: updateUser,
  },
  jobs: { forgetNumber },
  sweeps: { blockMarks, nameCodes },
} satisfies Feature;
