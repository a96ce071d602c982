/*
 * Sends a listing to the server for four buttons and for the guard of unsaved changes, each time
 * by way of the form's submit. `submit` notes the wanted action and starts the form, which hands
 * its values to `onSubmit`, and that runs the noted action. Drafts and updates save at once;
 * listing and unlisting ask first.
 */
import { useRef, useState } from 'react';
import { useUnsavedChangesGuard } from '../../app/navigation/unsavedChanges';
import { logEvent } from '../../core/analytics';
import { callableLfpUpdate } from '../../core/callables';
import { LFP_RELIST_TIME_MINUTES } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { handleServerError } from '../../core/serverErrors';
import { Toast } from '../../core/toast';
import { type TextName, useTranslation } from '../../i18n';
import type { FormController } from '../../ui/form/formController';
import { confirm } from '../../ui/modal';
import { getLfpEvent, type ListingValues, toListing } from './listingForm';

type Done = TextName<'client:lookingForPlayers.edit'>;
type Act = (values: ListingValues) => unknown;

/** What can be done with the written listing. The form checks the fields first, whatever it is. */
export const useListingActions = (
  campaignId: string,
  wasEnabled: boolean | undefined,
  hasChanges: boolean,
) => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [saving, setSaving] = useState(false);

  const save = async (sent: ListingValues, enabled: boolean, done: Done, leave: () => void) => {
    setSaving(true);
    try {
      // Event, toast and leaving wait for the server's answer: if the call throws, the user stays
      // on the screen with what was written.
      await callableLfpUpdate({ lfpId: campaignId, lfp: toListing(sent, enabled) });
      const event = getLfpEvent(wasEnabled, enabled, sent);
      if (event) logEvent(...event);
      Toast.success(t(`client:lookingForPlayers.edit.${done}`));
      leave();
    } catch (error) {
      handleServerError(error, 'CampaignLFPSettings onList');
    } finally {
      setSaving(false);
    }
  };

  const controller = useRef<FormController>(null);
  // A ref and not state, because the form needs it within the same press, before another render.
  const act = useRef<Act>(undefined);
  const submit = async (next: Act) => {
    // Has to be set before the form submits. If the fields fail the check, it stays unused until
    // the next press overwrites it.
    act.current = next;
    await controller.current?.submit();
  };
  /** What is listed stays so, and what is not becomes no more than a draft. */
  const keep = (leave: () => void) =>
    submit(sent => save(sent, !!wasEnabled, wasEnabled ? 'listingUpdated' : 'draftSaved', leave));
  // The guard can save too: it passes the move that it held back as `leave`, and without one the
  // user goes back.
  const release = useUnsavedChangesGuard(
    hasChanges,
    (letGo, leave = navigation.goBack) =>
      keep(() => {
        // Let go first, or the guard could stop the very move that follows the save.
        letGo();
        leave();
      }),
    saving,
  );
  // `hasChanges` may still be true right after a save, so the guard is released before the move.
  const goBack = () => {
    release();
    navigation.goBack();
  };

  // Saves the values that were checked at the press, once the user confirms; until then nothing is
  // sent.
  const askToList: Act = sent =>
    confirm({
      title: t('client:lookingForPlayers.edit.listCampaign'),
      message: t('client:lookingForPlayers.edit.listCampaignDetails'),
      confirmText: t('shared:common.agree'),
      cancelText: t('shared:common.cancel'),
      onConfirm: () => void save(sent, true, 'listed', goBack),
    });
  // The wait is told in whole hours, rounded up: 90 minutes would be shown as 2, never as less
  // than the real wait.
  const askToUnlist: Act = sent =>
    confirm({
      title: t('client:lookingForPlayers.edit.unlistCampaign'),
      message: t('client:lookingForPlayers.edit.unlistCampaignDetails', {
        hours: Math.ceil(LFP_RELIST_TIME_MINUTES / 60),
      }),
      confirmText: t('client:lookingForPlayers.edit.unlist'),
      destructive: true,
      cancelText: t('shared:common.cancel'),
      onConfirm: () => void save(sent, false, 'noLongerListed', goBack),
    });

  return {
    form: { controller, onSubmit: (sent: ListingValues) => act.current?.(sent) },
    footer: {
      saving,
      onList: () => void submit(askToList),
      onDraft: () => void keep(goBack),
      onUpdate: () => void keep(goBack),
      onUnlist: () => void submit(askToUnlist),
    },
  };
};
