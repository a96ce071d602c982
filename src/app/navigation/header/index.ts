export * from '../../../ui/kit/HeaderSaveButton';
export * from './AdAwareHeader';
export * from './HeaderLeft';
export * from './HeaderTitle';
export * from './icons';
