export * from '../../../ui/kit/HeaderSaveButton';
export * from './AdAwareHeader';
export { DrawerIcon } from './DrawerIcon';
export * from './HeaderLeft';
export * from './HeaderTitle';
export * from './icons';
