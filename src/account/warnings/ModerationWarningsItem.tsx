/*
 * Draws the settings row that opens the screen of moderation warnings, with the number of unread
 * ones as a badge.
 */
import { useNavigation } from '../../core/navigation';
import { useUserUnreadActivitiesCount } from '../../data/app';
import { useTranslation } from '../../i18n';
import { BadgeCounter, SettingsRow, useTheme } from '../../ui/kit';

/** The row of the settings that leads to the warnings. */
export function ModerationWarningsItem() {
  const { t } = useTranslation();
  const theme = useTheme();
  const navigation = useNavigation();
  // With a count of zero, or none yet, `!!unread` is false and the row has no badge.
  const [unread] = useUserUnreadActivitiesCount();
  return (
    <SettingsRow
      icon="alert-triangle-outline"
      title={t('client:moderationWarnings.title')}
      right={!!unread && <BadgeCounter counter={unread} color={theme.colorWarning700} />}
      onPress={() => navigation.navigate('MODERATION_WARNINGS')}
    />
  );
}
