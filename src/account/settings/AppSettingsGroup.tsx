/*
 * Draws the app preferences of the settings: language, push notifications, their grouping and the
 * appearance, with one more row for translators. The two notification switches work alike:
 * useServerSetting gets the value from the user's notification record, a function that saves a
 * change and an error context, and gives back the value to show and a setter. The appearance goes
 * through useSavedTheme instead, and the two language rows lead to screens of their own.
 */
import systemTheme from '../../../common/assets/images/settings/system-theme.png';
import { logEvent } from '../../core/analytics';
import { callableUserNotifUpdate } from '../../core/callables';
import { useNavigation } from '../../core/navigation';
import { useUserId } from '../../core/store';
import { checkUserPrivateIsTranslator, useUserNotif, useUserPrivate } from '../../data/app';
import { LANGUAGES, useLocale, useTranslation } from '../../i18n';
import { MultiSwitch, SettingsGroup, SettingsRow, SettingsSwitch, Text, useTheme, View } from '../../ui/kit';
import { useSavedTheme } from '../../ui/theme/savedTheme';
import type { ThemeName } from '../../ui/theme/themes';
import { inside } from './PrivacyItem';
import { useTranslatorLanguage } from './translatorLanguage';
import { useServerSetting } from './useServerSetting';

/**
 * Both notification switches hand over this same context.
 */
const CONTEXT = 'AppSettingsGroup onChangeAppNotifSettings';

/**
 * Sends p alone, so the call says nothing about c. The event is logged after the await: a failed
 * update rejects to the caller and leaves no event behind.
 */
const savePush = async (p: boolean) => {
  await callableUserNotifUpdate({ p });
  logEvent(p ? 'SETTINGS_PUSH_ENABLED' : 'SETTINGS_PUSH_DISABLED');
};
/**
 * Keeps the order of savePush, for c: the update has to succeed before the event is logged.
 */
const saveCollapse = async (c: boolean) => {
  await callableUserNotifUpdate({ c });
  logEvent(c ? 'SETTINGS_PUSH_COLLAPSED_ENABLED' : 'SETTINGS_PUSH_COLLAPSED_DISABLED');
};

const Value = ({ children }: { children?: string }) => (
  <Text category="p2" appearance="hint">
    {children}
  </Text>
);

/**
 * The value at the right is the id that SelectTranslation stored, such as 'fr', not the name of
 * the language. While none is chosen, right is false and no value is drawn.
 */
function TranslatorItem() {
  const theme = useTheme();
  const navigation = useNavigation();
  const [language] = useTranslatorLanguage();
  return (
    <SettingsRow
      icon="cloud-download"
      pack="MaterialCommunityIcons"
      title={
        <Text category="s1" status="warning">
          Translator - Select Translation
        </Text>
      }
      right={!!language && <Value>{language}</Value>}
      onPress={() => navigation.navigate('SELECT_TRANSLATION')}
      tint={theme.textWarningColor}
    />
  );
}

/**
 * Here null is a choice like the other two, that of following the system, so the cast in onChange
 * has to allow for it beside the theme names.
 */
function AppearanceItem() {
  const { t } = useTranslation();
  const theme = useTheme();
  const [saved, save] = useSavedTheme();
  return (
    <View style={inside}>
      <MultiSwitch
        label={t('client:settings.app.appearance')}
        value={saved}
        onChange={value => save(value as ThemeName | null)}
        options={[
          {
            value: 'DARK',
            icon: 'moon',
            description: t('client:settings.theme.dark'),
            color: theme.textPrimaryColor,
          },
          {
            value: 'LIGHT',
            icon: 'sun',
            description: t('client:settings.theme.light'),
            color: theme.textWarningColor,
          },
          {
            value: null,
            iconImage: systemTheme,
            description: t('client:settings.theme.system'),
            color: theme.textHintColor,
          },
        ]}
      />
    </View>
  );
}

/** What the user prefers, changed in place. */
export function AppSettingsGroup() {
  const { t, i18n } = useTranslation();
  const navigation = useNavigation();
  const [userPrivate] = useUserPrivate();
  // A saved locale comes first, then the language i18n has resolved, then 'en'. A code that
  // LANGUAGES lacks leaves the value of the row blank instead of throwing.
  const [locale] = useLocale();
  const [notif] = useUserNotif(useUserId());
  // Most want to hear of messages: until the record is here the switch stands as theirs, and need not move.
  const { p = !notif, c = false } = notif?.notif ?? {};
  // The fallbacks of p differ by what is missing: with no record p is true, with a record that
  // lacks p it is false, and a p that is set wins over both. A missing c is false in either case.
  const [showsPushes, showPushes] = useServerSetting(p, savePush, CONTEXT);
  const [groupsPushes, groupPushes] = useServerSetting(c, saveCollapse, CONTEXT);
  return (
    <SettingsGroup title={t('client:settings.app.appSettings')}>
      {checkUserPrivateIsTranslator(userPrivate) && <TranslatorItem />}
      <SettingsRow
        icon="translate"
        pack="MaterialCommunityIcons"
        title={t('client:lookingForPlayers.fields.language')}
        right={<Value>{LANGUAGES[locale ?? i18n.resolvedLanguage ?? 'en']?.name}</Value>}
        onPress={() => navigation.navigate('SELECT_LANGUAGE')}
      />
      <SettingsSwitch
        title={t('client:settings.app.showNotifications')}
        description={t('client:settings.app.showNotificationsDescription')}
        value={showsPushes}
        onChange={value => void showPushes(value)}
      />
      <SettingsSwitch
        title={t('client:settings.app.groupNotifications')}
        description={t('client:settings.app.groupNotificationsDescription')}
        value={groupsPushes}
        onChange={value => void groupPushes(value)}
      />
      <AppearanceItem />
    </SettingsGroup>
  );
}
