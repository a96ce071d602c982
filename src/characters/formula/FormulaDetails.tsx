import { useTranslation } from '../../i18n';
import { SLASHES_CHAR } from '../../messaging/text/markers';
import { Text } from '../../ui/kit';

/** What may stand in a formula. */
export function FormulaDetails() {
  const { t } = useTranslation();
  // The slashes stand out, wherever a language puts them.
  const [before, after] = t('client:formulaExpression.details', { slashesCharacter: '\n' }).split('\n');
  return (
    <Text category="p2" appearance="hint">
      {before}
      <Text category="s2">{SLASHES_CHAR}</Text>
      {after}
    </Text>
  );
}
