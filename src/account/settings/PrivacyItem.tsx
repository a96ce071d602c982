/*
 * Lets the user choose whom private messages may come from: everyone, or people of the same
 * campaigns. The choice is read from the user record and goes through useServerSetting, which gets
 * the callable that stores it. The padding exported at the end is also used by the appearance
 * control in AppSettingsGroup, so a change to it moves both.
 */
import { StyleSheet } from 'react-native';
import { callableUserUpdate } from '../../core/callables';
import { PRIVACY_PRIVATE_MESSAGES, type PrivacyPrivateMessages } from '../../core/constants';
import { useUserId } from '../../core/store';
import { useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { MultiSwitch, View } from '../../ui/kit';
import { useServerSetting } from './useServerSetting';

const { EVERYONE, SAME_CAMPAIGNS } = PRIVACY_PRIVATE_MESSAGES;
/**
 * Sends privateMessages alone, so the other fields of the user are not part of the update.
 */
const save = (privateMessages: PrivacyPrivateMessages) => callableUserUpdate({ privateMessages });

/** Who may open a private chat with the user. */
export function PrivacyItem() {
  const { t } = useTranslation();
  const [user] = useUser(useUserId());
  // EVERYONE stands in both while the user record is missing and when the record holds no choice.
  const [value, choose] = useServerSetting<PrivacyPrivateMessages>(
    user?.privacy?.privateMessages ?? EVERYONE,
    save,
    'PrivacyItem onChange',
  );
  return (
    <View style={inside}>
      <MultiSwitch
        label={t('client:settings.privateMessages.allowPrivateMessagesFrom')}
        value={value}
        onChange={next => void choose(next as PrivacyPrivateMessages)}
        options={[
          {
            value: EVERYONE,
            label: t('client:settings.privateMessages.everyoneLabel'),
            description: t('client:settings.privateMessages.everyoneDescription'),
          },
          {
            value: SAME_CAMPAIGNS,
            label: t('client:settings.privateMessages.sameCampaignLabel'),
            description: t('client:settings.privateMessages.sameCampaignDescription'),
          },
        ]}
      />
    </View>
  );
}

/** Of a control that stands among rows. */
export const { inside } = StyleSheet.create({ inside: { paddingHorizontal: 15, paddingVertical: 10 } });
