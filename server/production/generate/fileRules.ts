import { FILE_READERS } from '../../rules/table';

const CONDITIONS = {
  signedIn: "request.auth != null && request.auth.token.firebase.sign_in_provider != 'anonymous'",
} satisfies Record<typeof FILE_READERS, string>;

export const createFileRules = () => `rules_version = '2';
service firebase.storage {
  match /b/{bucket}/o {
    match /{file=**} {
      allow get: if ${CONDITIONS[FILE_READERS]};
    }
  }
}
`;
