import { type ComponentType, lazy } from 'react';

/** One file per family of components. */
export const PAGES: Record<string, ComponentType> = {
  texts: lazy(() => import('./texts')),
  buttons: lazy(() => import('./buttons')),
  controls: lazy(() => import('./controls')),
  forms: lazy(() => import('./forms')),
  layers: lazy(() => import('./layers')),
  rows: lazy(() => import('./rows')),
  longList: lazy(() => import('./longList')),
  listSelector: lazy(() => import('./listSelector')),
  tabs: lazy(() => import('./tabs')),
  settings: lazy(() => import('./settings')),
  frame: lazy(() => import('./frame')),
  widgets: lazy(() => import('./widgets')),
  dialogs: lazy(() => import('./dialogs')),
  avatars: lazy(() => import('./avatars')),
  pictures: lazy(() => import('./pictures')),
  messages: lazy(() => import('./messages')),
  pictureScroll: lazy(() => import('./pictureScroll')),
  inputToolbar: lazy(() => import('./inputToolbar')),
  campaigns: lazy(() => import('./campaigns')),
  navigation: lazy(() => import('./navigation')),
};
