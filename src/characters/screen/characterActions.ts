/*
 * Duplicates and deletes a character, each under a loading text and with a logged event and a
 * toast at the end. What follows the awaited call runs only if that succeeds, so a failure is
 * neither logged as done nor announced as a success.
 */
import { logEvent } from '../../core/analytics';
import { callableCharacterDelete, callableCharacterDuplicate } from '../../core/callables';
import { generateFirestoreId } from '../../core/ids';
import { Toast } from '../../core/toast';
import { t } from '../../i18n';
import { confirm, whileLoading } from '../../ui/modal';

interface Subject {
  campaignId: string;
  characterId: string;
  name: string;
}

/** Of copies that nobody knows to be made, by their characters: asked for again, each is the same one. */
const copyIds = new Map<string, string>();

/** The user stays with the character that was copied. */
export const duplicate = ({ name, ...ids }: Subject) => {
  // The id is stored before the call and dropped only after its success. When the call fails, or
  // its answer is lost, the next try sends the same id again; after a success the next press draws
  // a new one and asks for a further copy.
  const copyId = copyIds.get(ids.characterId) ?? generateFirestoreId();
  copyIds.set(ids.characterId, copyId);
  return whileLoading(
    t('client:character.duplication.duplicating', { name }),
    async () => {
      const copy = await callableCharacterDuplicate({ ...ids, copyId });
      copyIds.delete(ids.characterId);
      logEvent('CHARACTER_DUPLICATED');
      Toast.success(t('client:character.duplication.created', { name: copy.name }));
    },
    'useCharacterHeader onDuplicate',
  );
};

const remove = ({ name, ...ids }: Subject, leave: () => void) =>
  whileLoading(
    t('client:character.deletion.deleting', { name }),
    async () => {
      await callableCharacterDelete(ids);
      logEvent('CHARACTER_DELETED');
      Toast.success(t('client:character.deletion.deleted', { name }));
      // Comes last, so that a failed deletion leaves the user on the character's screen.
      leave();
    },
    'useCharacterHeader onDeleteConfirmed',
  );

export const confirmDeletion = (subject: Subject, leave: () => void) =>
  confirm({
    title: t('client:character.deletion.title'),
    message: t('client:character.deletion.message'),
    confirmText: t('shared:common.delete'),
    destructive: true,
    onConfirm: () => void remove(subject, leave),
  });
