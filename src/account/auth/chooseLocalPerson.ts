import { generateId } from '../../core/ids';
import { t } from '../../i18n';
import { select } from '../../ui/modal/select';
import { createCancellation } from './kits/cancellation';

const createPerson = (name: string) => {
  const email = `${name.toLowerCase()}@example.org`;
  return { sub: email, name, email, email_verified: true };
};

const getPeople = (): Record<string, () => object> => ({
  Anna: () => createPerson('Anna'),
  Ben: () => createPerson('Ben'),
  [t('client:auth.localPerson.somebodyNew')]: () => createPerson(`New${generateId(5)}`),
  [t('client:auth.localPerson.withoutEmail')]: () => ({ sub: generateId() }),
});

/**
 * Stands in for a provider's own window: the local server takes everybody's word for who they are. Gives a token as it
 * reads one.
 */
export const chooseLocalPerson = (providerName: string) =>
  new Promise<string>((resolve, reject) => {
    select({
      title: t('client:auth.localPerson.title', { provider: providerName }),
      options: Object.entries(getPeople()).map(([text, create]) => ({
        text,
        onSelect: () => resolve(JSON.stringify(create())),
      })),
      onDismiss: () => reject(createCancellation()),
    });
  });
