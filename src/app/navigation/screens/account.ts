import { comingSoon } from '../ComingSoonScreen';
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

// One piece: they follow one another within moments.
const loadSignIn = () => import('../../../account/auth');
const fromSignIn = (name: keyof Awaited<ReturnType<typeof loadSignIn>>) =>
  lazyScreen(() => loadSignIn().then(code => code[name]));

export const signInScreens = defineScreens({
  LOGIN: { component: fromSignIn('Login') },
  FORGOT_PASSWORD: { component: fromSignIn('ForgotPassword') },
  AUTH_INITIAL_SETUP: { component: fromSignIn('InitialSetup') },
  AUTH_VERIFY_EMAIL: { component: fromSignIn('VerifyEmail') },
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
  BLOCKED_USERS_LIST: { title: 'client:settings.app.blockedUsers', component: comingSoon('slash-outline') },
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
  WARRIORS_LIST: { title: 'client:settings.app.zundWarriors', component: comingSoon('shield-outline') },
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
    component: comingSoon('alert-triangle-outline'),
  },
  WHATS_NEW: { title: 'client:settings.app.whatsNew', component: comingSoon('gift-outline') },
  SELECT_TRANSLATION: {
    title: 'Translator - Select Translation',
    component: lazyScreen(() =>
      import('../../../account/settings/SelectTranslation').then(code => code.SelectTranslation),
    ),
  },
  USER_PUBLIC_PROFILE: { title: 'client:user.profile.userProfile', component: comingSoon('person-outline') },
  USER_ALIGNMENT: { title: 'client:user.alignmentChart.title', component: comingSoon('grid-outline') },
  REPORT_CONTENT: { title: 'client:report.title', component: comingSoon('flag-outline') },
});
