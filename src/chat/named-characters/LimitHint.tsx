import { useTranslation } from '../../i18n';
import { Text } from '../../ui/kit';
import { MAX_NAMES } from './names';

export function LimitHint() {
  const { t } = useTranslation();
  return (
    <Text category="c1" appearance="hint" textAlign="center">
      <Text status="danger">* </Text>
      {t('client:campaign.namedCharacters.onlyTheLastAreStored', { namedCharsPerCampaign: MAX_NAMES })}
    </Text>
  );
}
