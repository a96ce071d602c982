export * from './lists';
export { useLfpTypeOptions } from './useLfpTypeOptions';
