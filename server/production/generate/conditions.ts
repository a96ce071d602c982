export const and = (...parts: string[]) => parts.join(' && ');
export const anyOf = (...parts: string[]) =>
  parts.length > 1 ? `(${parts.join(' || ')})` : (parts[0] ?? 'false');

/** In the rules for documents and files. */
export const IS_USER = and(
  'request.auth != null',
  "request.auth.token.firebase.sign_in_provider != 'anonymous'",
);
