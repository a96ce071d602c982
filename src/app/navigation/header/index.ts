export * from './AdAwareHeader';
export * from './HeaderLeft';
export * from './HeaderSaveButton';
export * from './HeaderTitle';
export * from './icons';
