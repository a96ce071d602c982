import { comingSoon } from '../ComingSoonScreen';
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

export const homeScreens = defineScreens({
  WELCOME: { component: comingSoon('home-outline', 'client:auth.login.welcomeToZund') },
  COMING_SOON: { component: comingSoon('clock-outline') },
  TUTORIALS_LIST: { title: 'client:welcome.ZundAcademy', component: comingSoon('book-open-outline') },
  TUTORIAL: { component: comingSoon('book-open-outline', 'client:welcome.ZundAcademy') },
  IMAGE_EDITOR: {
    title: 'client:imageEditor.header',
    component: lazyScreen(() => import('../../images/ImageEditor').then(code => code.ImageEditor)),
  },
  LIST_SELECTOR_OPTIONS: {
    component: lazyScreen(() => import('../../../ui/list-selector').then(code => code.ListSelectorIndex)),
  },
});
