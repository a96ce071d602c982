import type { FirebaseError } from 'firebase/app';
import {
  type AuthCredential,
  type AuthProvider,
  browserPopupRedirectResolver,
  EmailAuthProvider,
  FacebookAuthProvider,
  GoogleAuthProvider,
  OAuthProvider,
  reauthenticateWithCredential,
  reauthenticateWithPopup,
  signInWithCredential,
  signInWithPopup,
  type User,
} from 'firebase/auth';
import firebase from '../../core/cloud';
import { isWeb } from '../../core/env';
import { type LocalPerson, chooseLocalPerson } from './chooseLocalPerson';
