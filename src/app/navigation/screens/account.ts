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
  CONTACT_US: { title: 'client:settings.app.contactUs', component: comingSoon('email-outline') },
});

export const accountScreens = defineScreens({
  SETTINGS: { title: 'client:settings.title', component: comingSoon('settings-outline') },
  BLOCKED_USERS_LIST: { title: 'client:settings.app.blockedUsers', component: comingSoon('slash-outline') },
  USER_EDIT_PROFILE: { title: 'client:settings.app.editProfile', component: comingSoon('person-outline') },
  USER_DELETE_ACCOUNT: {
    title: 'client:settings.deleteAccount.title',
    component: comingSoon('trash-2-outline'),
  },
  USER_CONFIRM_LEGAL_AGE: {
    title: 'client:settings.app.legalAgeConfirmation',
    component: comingSoon('calendar-outline'),
  },
  USER_CHANGE_PASSWORD: {
    title: 'client:settings.app.changePassword',
    component: comingSoon('lock-outline'),
  },
  WARRIORS_LIST: { title: 'client:settings.app.zundWarriors', component: comingSoon('shield-outline') },
  VERIFY_MOBILE_NUMBER: {
    title: 'client:settings.app.mobileNumberVerification',
    component: comingSoon('smartphone-outline'),
  },
  REMOVE_MOBILE_NUMBER: {
    title: 'client:settings.phoneNumber.removeMobileNumber',
    component: comingSoon('smartphone-outline'),
  },
  SELECT_LANGUAGE: { title: 'client:settings.selectLanguage.title', component: comingSoon('globe-outline') },
  MODERATION_WARNINGS: {
    title: 'client:moderationWarnings.title',
    component: comingSoon('alert-triangle-outline'),
  },
  WHATS_NEW: { title: 'client:settings.app.whatsNew', component: comingSoon('gift-outline') },
  SELECT_TRANSLATION: {
    title: 'Translator - Select Translation',
    component: comingSoon('globe-2-outline'),
  },
  USER_PUBLIC_PROFILE: { title: 'client:user.profile.userProfile', component: comingSoon('person-outline') },
  USER_ALIGNMENT: { title: 'client:user.alignmentChart.title', component: comingSoon('grid-outline') },
  REPORT_CONTENT: { title: 'client:report.title', component: comingSoon('flag-outline') },
});
