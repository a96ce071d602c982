import { generateId } from '../../core/ids';
import { select } from '../../ui/modal/select';
import { createCancellation } from './kits/cancellation';

const createPerson = (name: string) => {
  const email = `${name.toLowerCase()}@example.org`;
  return { sub: email, name, email, email_verified: true };
};

const PEOPLE: Record<string, () => object> = {
  Anna: () => createPerson('Anna'),
  Ben: () => createPerson('Ben'),
  'Somebody new': () => createPerson(`New${generateId(5)}`),
  'Somebody without an e-mail address': () => ({ sub: generateId() }),
};

/**
 * Stands in for a provider's own window: the local server takes everybody's word for who they are. Gives a token as it
 * reads one.
 */
export const chooseLocalPerson = (providerName: string) =>
  new Promise<string>((resolve, reject) => {
    select({
      title: `Sign in with ${providerName} as`,
      options: Object.entries(PEOPLE).map(([text, create]) => ({
        text,
        onSelect: () => resolve(JSON.stringify(create())),
      })),
      onDismiss: () => reject(createCancellation()),
    });
  });
