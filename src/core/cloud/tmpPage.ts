/*
 * Puts the client and short calls for accounts and documents on `window.t`, for use from a
 * browser's console. `startCloud` must have ended first, since `getCloud` throws until then.
 */
import { createUserWithEmailAndPassword, signInWithEmailAndPassword, signOut } from 'firebase/auth';
import { doc, getDoc, getDocFromCache, onSnapshot, setDoc } from 'firebase/firestore';
import firebase, { loadAuth, resetFirestore, startCloud, fetchRemoteConfig, getRemoteConfig } from '.';
Object.assign(window, { t: { firebase, loadAuth, resetFirestore, startCloud, fetchRemoteConfig, getRemoteConfig,
  up: (m: string) => createUserWithEmailAndPassword(firebase.auth(), m, 'secret1').then(c => c.user.uid),
  in: (m: string) => signInWithEmailAndPassword(firebase.auth(), m, 'secret1').then(c => c.user.uid),
  out: () => signOut(firebase.auth()),
  set: (p: string, v: object) => setDoc(doc(firebase.firestore(), p), v),
  get: (p: string) => getDoc(doc(firebase.firestore(), p)).then(s => s.data() ?? null),
  // A failed read, such as a document that is not cached, resolves to its error code.
  cached: (p: string) => getDocFromCache(doc(firebase.firestore(), p)).then(s => s.data() ?? null, e => e.code),
  watch: (p: string) => { const seen: unknown[] = []; onSnapshot(doc(firebase.firestore(), p), s => seen.push(s.data()), e => seen.push(e.code)); (window as any).seen = seen; },
} });
