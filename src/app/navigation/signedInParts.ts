/**
 * What the frame has for signed-in people. It comes as one: whoever is signed in can sign out without a network. All of it
 * leads to the clients for data, which the sign-in does without.
 */
export { getDatabase, getPlainFirestore } from '../../core/cloud/data';
export { deviceDb, syncDb } from '../../data/app';
export { shutLocalDbs } from '../../data/local/registry';
export { removeUser, sendRest } from '../logout/removeUser';
export { followRecord } from '../startup/followRecord';
export { SignedIn } from './SignedIn';
