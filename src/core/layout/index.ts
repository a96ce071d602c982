export * from './defaults';
export * from './fonts';
export * from './headers';
export * from './listingIcons';
export * from './sizes';
export * from './text';
