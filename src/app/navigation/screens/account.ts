import { firstScreen, lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

const loadSignIn = () => import('../../../account/auth');
const fromSignIn = (name: keyof Awaited<ReturnType<typeof loadSignIn>>) =>
  firstScreen(() => loadSignIn().then(code => code[name]));
const loadSignUpSteps = () => import('../../../account/auth/signUpSteps');

export const signInScreens = defineScreens({
  LOGIN: { component: fromSignIn('Login') },
  FORGOT_PASSWORD: { component: fromSignIn('ForgotPassword') },
  AUTH_INITIAL_SETUP: { component: lazyScreen(() => loadSignUpSteps().then(code => code.InitialSetup)) },
  AUTH_VERIFY_EMAIL: { component: lazyScreen(() => loadSignUpSteps().then(code => code.VerifyEmail)) },
  AUTH_EMAIL_SIGN_UP: { component: fromSignIn('EmailSignUp') },
  CONTACT_US: {
    title: 'client:settings.app.contactUs',
    component: lazyScreen(() => import('../../../account/contact/ContactUs').then(code => code.ContactUs)),
  },
});

export const accountScreens = defineScreens({
  SETTINGS: {
    title: 'client:settings.title',
    component: lazyScreen(() => import('../../../account/settings/Settings').then(code => code.Settings)),
  },
  BLOCKED_USERS_LIST: {
    title: 'client:settings.app.blockedUsers',
    component: lazyScreen(() =>
      import('../../../account/blocked/BlockedUsersList').then(code => code.BlockedUsersList),
    ),
  },
  USER_EDIT_PROFILE: {
    title: 'client:settings.app.editProfile',
    component: lazyScreen(() =>
      import('../../../account/edit/UserEditProfile').then(code => code.UserEditProfile),
    ),
  },
  USER_DELETE_ACCOUNT: {
    title: 'client:settings.deleteAccount.title',
    component: lazyScreen(() =>
      import('../../../account/edit/UserDeleteAccount').then(code => code.UserDeleteAccount),
    ),
  },
  USER_CONFIRM_LEGAL_AGE: {
    title: 'client:settings.app.legalAgeConfirmation',
    component: lazyScreen(() =>
      import('../../../account/settings/UserConfirmLegalAge').then(code => code.UserConfirmLegalAge),
    ),
  },
  USER_CHANGE_PASSWORD: {
    title: 'client:settings.app.changePassword',
    component: lazyScreen(() =>
      import('../../../account/edit/UserChangePassword').then(code => code.UserChangePassword),
    ),
  },
  WARRIORS_LIST: {
    title: 'client:settings.app.zundWarriors',
    component: lazyScreen(() =>
      import('../../../account/supporters/WarriorsList').then(code => code.WarriorsList),
    ),
  },
  VERIFY_MOBILE_NUMBER: {
    title: 'client:settings.app.mobileNumberVerification',
    component: lazyScreen(() =>
      import('../../../account/phone/MobileNumberVerify').then(code => code.MobileNumberVerify),
    ),
  },
  REMOVE_MOBILE_NUMBER: {
    title: 'client:settings.phoneNumber.removeMobileNumber',
    component: lazyScreen(() =>
      import('../../../account/phone/MobileNumberRemove').then(code => code.MobileNumberRemove),
    ),
  },
  SELECT_LANGUAGE: {
    title: 'client:settings.selectLanguage.title',
    component: lazyScreen(() =>
      import('../../../account/settings/SelectLanguage').then(code => code.SelectLanguage),
    ),
  },
  MODERATION_WARNINGS: {
    title: 'client:moderationWarnings.title',
    component: lazyScreen(() =>
      import('../../../account/warnings/ModerationWarnings').then(code => code.ModerationWarnings),
    ),
  },
  WHATS_NEW: {
    title: 'client:settings.app.whatsNew',
    component: lazyScreen(() => import('../../../account/news/WhatsNew').then(code => code.WhatsNew)),
  },
  SELECT_TRANSLATION: {
    component: lazyScreen(() =>
      import('../../../account/settings/SelectTranslation').then(code => code.SelectTranslation),
    ),
  },
  USER_PUBLIC_PROFILE: {
    title: 'client:user.profile.userProfile',
    component: lazyScreen(() =>
      import('../../../account/profile/UserPublicProfile').then(code => code.UserPublicProfile),
    ),
  },
  USER_ALIGNMENT: {
    title: 'client:user.alignmentChart.title',
    component: lazyScreen(() =>
      import('../../../account/alignment/UserAlignmentChart').then(code => code.UserAlignmentChart),
    ),
  },
  REPORT_CONTENT: {
    title: 'client:report.title',
    component: lazyScreen(() =>
      import('../../../account/reports/ReportContent').then(code => code.ReportContent),
    ),
  },
});
