import { useIsFocused } from '@react-navigation/native';
import isEqual from 'lodash/isEqual';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { SECOND } from '../../core/time';
import { t } from '../../i18n';
import { say } from '../../platform/say';
import { useLatest } from '../../ui/form/fieldHooks';
import type { FormActions, FormController } from '../../ui/form/formController';
import { useEditedRecord } from '../../ui/form/loadableFormState';
import { readPath } from '../../ui/form/paths';
import type { HeaderSaveButtonProps } from '../../ui/kit/HeaderSaveButton';
import { askToReplace } from './askToReplace';
import { useUnsavedChangesHeader } from './headerOptions';

interface Editor<T extends object> {
  /** Names the save in the log when it fails. */
  context: string;
  /**
   * The record's fields as they are stored, which may come late and change at any time; for a new record, its first. The form
   * waits until all have come: what changes in front of the user is told as somebody else's change.
   */
  stored: T;
  rules?: FormActions<T>['validateFields'];
  /**
   * `edited` holds only what the user has changed. What is thrown is shown, and the screen stays as it is; so it does for
   * false, when the user thought better of it.
   */
  save: (values: T, edited: Partial<T>) => unknown;
  /**
   * Of a record that has changed where the user edits it: what stands there now, as people read it. Without an answer it
   * is replaced unasked.
   */
  describe?: (stored: T, changed: readonly string[]) => string | undefined;
  /** Somebody else has removed the record: there is nothing to replace, and `save` says so. */
  isGone?: boolean;
  /** In place of going back: leads elsewhere, or does nothing where the screen stays. */
  onSaved?: () => void;
  /** Of the button in the header. */
  button?: HeaderSaveButtonProps;
}

/** By then people have seen what others have changed in front of them, or have heard it to its end. */
const NOTICED = 5 * SECOND;

const getEdited = <T extends object>(values: T, base: T) =>
  Object.fromEntries(
    Object.entries(values).filter(([field, value]) => !isEqual(value, base[field as keyof T])),
  ) as Partial<T>;

const getTexts = (stored: object, changed: readonly string[]) =>
  changed
    .map(path => path !== 'avatarUrl' && readPath(stored, path))
    .filter(value => typeof value === 'string')
    .join('\n');

/**
 * Makes a `Form` the editor of a record: SAVE in the header, the question before leaving, one call at a time. Fields that
 * the user has not touched follow the record; typed text stays until it is saved. `release` lets the screen go without
 * the question, for one that deletes its record.
 */
export const useEditor = <T extends object>({
  context,
  stored,
  rules,
  save,
  describe = getTexts,
  isGone = false,
  onSaved,
  button,
}: Editor<T>) => {
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const controller = useRef<FormController>(null);
  const [saving, setSaving] = useState(false);
  const { values, base, overtaken, setValues, setSaved, noteSeen, hasChanges } = useEditedRecord(stored);
  /** Of what others have changed, what shows in the form, as the user has typed nothing there. */
  const getTaken = () => overtaken.filter(path => isEqual(readPath(values, path), readPath(base, path)));
  const latest = useLatest({ values, base, save, saving, describe, getTaken });
  const edits = useRef(0);
  const onChange: typeof setValues = useCallback(
    next => {
      edits.current += 1;
      setValues(next);
    },
    [setValues],
  );

  /** Set while a save was asked for by leaving. */
  const leaveAsked = useRef<() => void>(undefined);
  const submit = async (_: () => void, leave?: () => void) => {
    leaveAsked.current = leave;
    try {
      await controller.current?.submit();
    } finally {
      leaveAsked.current = undefined;
    }
  };
  const release = useUnsavedChangesHeader(submit, hasChanges, { saving, ...button });

  // By ear nobody notices a field that changes by itself.
  const isShown = useRef(false);
  useEffect(() => {
    const { saving, describe, getTaken } = latest.current;
    const taken = getTaken();
    if (!taken.length) return undefined;
    if (!isShown.current) {
      // It is the record itself that has come.
      noteSeen(taken);
      return undefined;
    }
    // The user's own save may come back, or they are on a screen above this one.
    if (saving || !isFocused) return undefined;
    const text = describe(base, taken);
    if (text !== undefined) say(`${t('client:template.changedMeanwhile.message')} ${text}`);
    // Who begins to type sooner means the value before.
    const timer = setTimeout(() => noteSeen(latest.current.getTaken()), NOTICED);
    return () => clearTimeout(timer);
  }, [base, isFocused, latest, noteSeen]);
  useEffect(() => {
    isShown.current = !!controller.current;
  });

  /** Of somebody else, which the user has not seen and would replace. */
  const getUnseen = (sent: T) => {
    const changed = overtaken.filter(path => !isEqual(readPath(sent, path), readPath(base, path)));
    return changed.length > 0 && !isGone ? describe(base, changed) : undefined;
  };

  const onSubmit = async (given: T) => {
    let sent = given;
    const leave = leaveAsked.current ?? onSaved ?? navigation.goBack;
    const count = edits.current;
    const unseen = getUnseen(sent);
    if (unseen !== undefined) {
      noteSeen(overtaken);
      if (!(await askToReplace(unseen))) return;
      // The other fields have followed the record meanwhile.
      sent = latest.current.values;
    }
    setSaving(true);
    try {
      const now = latest.current;
      if ((await now.save(sent, getEdited(sent, now.base))) === false) return;
    } catch (error) {
      handleServerError(error, context);
      return;
    } finally {
      setSaving(false);
    }
    setSaved(sent);
    // Who went on typing has more to save. Values also change with the record, as results of formulas do.
    if (edits.current !== count && !isEqual(latest.current.values, sent)) return;
    release();
    leave();
  };

  return { controller, values, onChange, validateFields: rules, onSubmit, release };
};
