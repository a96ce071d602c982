/*
 * Holds the on/off switches of a campaign's settings and writes each change through. The flags
 * shown are read from two records, the campaign and the user's own record of it, and kept as local
 * form state, so that a press shows before its write is done. Both kinds of switch run through the
 * same `toggle` and differ in where the change goes: a callable for the campaign, a direct update
 * for the user's record. While a write runs, the header shows a spinner in place of its usual
 * button.
 */
import { useMemo, useState } from 'react';
import { HeaderRightModal } from '../../app/navigation/header';
import useNavigationCustomOptions from '../../app/navigation/headerOptions';
import { callableCampaignUpdate } from '../../core/callables';
import { unknownError } from '../../core/errors';
import type { Campaign, UserCampaign } from '../../data/app';
import { currentUserCampaignCrud } from '../../messaging/chats/userCampaigns';
import { pulse } from '../../platform/pulse';
import { Form, Spinner } from '../../ui/kit';

/** What the user can choose for themselves, with its texts below `client:campaign.settings`. */
export const PERSONAL = [
  ['showCharacterName', 'showCharacterNameTitle', 'affectsSectorTray'],
  ['showCharacterInitials', 'showCharacterInitialsTitle', 'affectsSectorTray'],
  ['disableTextFormatting', 'disableFormattingTitle', 'disableFormattingDescription'],
  ['showRollResult', 'showRollResultInChat', 'showRollResultInChatDescription'],
  ['hidePlayerNameOnChat', 'hidePlayerNameTitle', 'hidePlayerNameDescription'],
] as const;
type PersonalFlag = (typeof PERSONAL)[number][0];
type Flags = Record<'dontAllowCopying' | PersonalFlag, boolean>;

/**
 * A missing record or field reads as false, so before anything has loaded all switches are off.
 */
const readFlags = (campaign?: Campaign, record?: UserCampaign): Flags => ({
  dontAllowCopying: !!campaign?.dontAllowCopying,
  ...(Object.fromEntries(PERSONAL.map(([field]) => [field, !!record?.[field]])) as Record<
    PersonalFlag,
    boolean
  >),
});

/**
 * The switches of a campaign and of the user's own record of it. Each moves at once, and back when its write fails. A
 * second press before the record has come back asks for the same once more.
 */
export const useSettings = (campaignId: string, campaign?: Campaign, record?: UserCampaign) => {
  const [settings, setSettings] = Form.useLoadableFormState(
    () => readFlags(campaign, record),
    [campaign, record],
  );
  const [saving, setSaving] = useState(false);
  useNavigationCustomOptions(
    useMemo(
      () => ({
        headerRight: () =>
          saving ? <Spinner size="tiny" style={{ marginRight: 15 }} /> : <HeaderRightModal />,
      }),
      [saving],
    ),
  );

  const toggle = async (
    field: keyof Flags,
    write: (change: Partial<Flags>) => Promise<unknown>,
    context: string,
  ) => {
    pulse();
    setSaving(true);
    // Read from the records and not from the `settings` on show. With a stored true, two quick
    // presses both write false, where the shown state would have turned the second one back to
    // true.
    const stored = readFlags(campaign, record)[field];
    // Changes by function, so that another switch pressed in the meantime keeps its own new value.
    const show = (value: boolean) => setSettings(shown => ({ ...shown, [field]: value }));
    show(!stored);
    try {
      await write({ [field]: !stored });
    } catch (error) {
      unknownError(error, context);
      show(stored);
    }
    setSaving(false);
  };

  return {
    settings,
    toggleCopying: () =>
      toggle(
        'dontAllowCopying',
        change => callableCampaignUpdate({ campaignId, campaign: change }),
        'CampaignSettings toggleCampaignSettings',
      ),
    togglePersonal: (field: PersonalFlag) =>
      toggle(
        field,
        change => currentUserCampaignCrud(campaignId).update(change),
        'CampaignSettings togglePersonalCampaignSettings',
      ),
  };
};
