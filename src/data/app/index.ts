/** The app's documents and records: databases, references, live accessors and what the records mean. */
export { useCombinedMeta } from '../accessors/combinedMeta';
export * from './campaigns';
export * from './chatRows';
export * from './databases';
export * from './joinRequests';
export * from './messages';
export type * from './records';
export * from './references';
export * from './unread';
export * from './userCaches';
export * from './userRules';
export * from './users';
