import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useHeaderTitleOptions } from '../../app/navigation';
import { FIELD_LIMITS } from '../../core/constants';
import { unknownError } from '../../core/errors';
import { NAMED_CHARACTER_CREATE } from '../../core/formRules';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { ROUTE_NEW_NAMED_CHARACTER, setSyncData } from '../../core/syncData';
import { Toast } from '../../core/toast';
import { useUserCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { getNpcCharacterCode } from '../../messaging/senders/codes';
import { NPC } from '../../ui/avatar';
import { Form, View } from '../../ui/kit';
import { LimitHint } from './LimitHint';
import { addNamedCharacter, MAX_NAMES } from './names';

/** Gives a game master a voice that is no more than a name, and has it speak at once. */
export function NamedCharacterPopup({ route }: ScreenProps<'NAMED_CHARACTER'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [{ campaignId }] = useState(route.params);
  const [record] = useUserCampaign(campaignId);
  const [values, setValues] = useState({ name: '' });
  const [isSaving, setSaving] = useState(false);
  useHeaderTitleOptions(
    t('client:campaign.namedCharacters.newNamedCharacter'),
    `${record?.lastNPCs?.length ?? 0}/${MAX_NAMES}`,
  );

  const onSubmit = async ({ name }: typeof values) => {
    setSaving(true);
    try {
      setSyncData(ROUTE_NEW_NAMED_CHARACTER, await addNamedCharacter(campaignId, name));
      Toast.success(t('client:campaign.namedCharacters.created', { name }));
      navigation.goBack();
    } catch (error) {
      unknownError(error, 'NamedCharacter onSubmit');
    } finally {
      setSaving(false);
    }
  };

  const name = values.name ?? '';
  return (
    <View level="1" style={layout.page}>
      <View align="center">
        <NPC size="huge" name={getNpcCharacterCode(name)} displayIcon={!name.trim()} />
      </View>
      <Form values={values} onChange={setValues} validateFields={NAMED_CHARACTER_CREATE} onSubmit={onSubmit}>
        <Form.Input
          field="name"
          label={t('client:campaign.namedCharacters.name')}
          maxLength={FIELD_LIMITS.NPC_NAME}
          required
          autoFocus
          submit
        />
        <Form.Submit loading={isSaving} disabled={isSaving} style={layout.submit}>
          {t('shared:common.create').toUpperCase()}
        </Form.Submit>
      </Form>
      <LimitHint />
    </View>
  );
}

const layout = StyleSheet.create({ page: { flexGrow: 1, padding: 15, gap: 16 }, submit: { marginTop: 10 } });
