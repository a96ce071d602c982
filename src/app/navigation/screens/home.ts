/*
 * Maps the welcome, tutorial, image editor and list selector routes to screens that load on
 * demand.
 */
import { lazyScreen } from '../lazyScreen';
import { defineScreens } from './defineScreens';

/**
 * IMAGE_EDITOR and LIST_SELECTOR_OPTIONS are also drawn inside other stacks, such as
 * CAMPAIGN_CREATE_STACK, which add their own transitions while the component and title still come
 * from here.
 */
export const homeScreens = defineScreens({
  WELCOME: { component: lazyScreen(() => import('../../home/Home').then(code => code.Home)) },
  COMING_SOON: { component: lazyScreen(() => import('../../home/ComingSoon').then(code => code.ComingSoon)) },
  TUTORIALS_LIST: {
    title: 'client:welcome.ZundAcademy',
    component: lazyScreen(() => import('../../guides/TutorialsList').then(code => code.TutorialsList)),
  },
  TUTORIAL: { component: lazyScreen(() => import('../../guides/Tutorial').then(code => code.Tutorial)) },
  IMAGE_EDITOR: {
    title: 'client:imageEditor.header',
    component: lazyScreen(() => import('../../images/ImageEditor').then(code => code.ImageEditor)),
  },
  LIST_SELECTOR_OPTIONS: {
    component: lazyScreen(() => import('../../../ui/list-selector').then(code => code.ListSelectorIndex)),
  },
});
