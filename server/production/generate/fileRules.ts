/*
 * Generates storage rules that let the readers named in the table get single files; listing and
 * writing stay closed.
 */
import { FILE_READERS } from '../../rules/table';
import { IS_USER } from './conditions';

const CONDITIONS = { signedIn: IS_USER } satisfies Record<typeof FILE_READERS, string>;

export const createFileRules = () => `rules_version = '2';
service firebase.storage {
  match /b/{bucket}/o {
    match /{file=**} {
      allow get: if ${CONDITIONS[FILE_READERS]};
    }
  }
}
`;
