export { useListingOptions } from './lists';
export { useLfpTypeOptions } from './useLfpTypeOptions';
