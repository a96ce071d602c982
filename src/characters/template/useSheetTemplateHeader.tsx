import { useState } from 'react';
import { StyleSheet } from 'react-native';
import useNavigationCustomOptions from '../../app/navigation/headerOptions';
import { type Save, useUnsavedChangesGuard } from '../../app/navigation/unsavedChanges';
import { useTranslation } from '../../i18n';
import { Button, Icon, MenuItem, OverflowMenu, Text, useTheme, View } from '../../ui/kit';
import { HeaderSaveButton } from '../../ui/kit/HeaderSaveButton';

interface TemplateOption {
  title: string;
  icon: string;
  pack?: string;
  isDanger?: boolean;
  onPress: () => void;
}

function MoreOptionsButton({ options, disabled }: { options: readonly TemplateOption[]; disabled: boolean }) {
  const theme = useTheme();
  const { t } = useTranslation();
  const [isOpen, setOpen] = useState(false);
  const label = t('client:sheetTemplate.options');
  return (
    <OverflowMenu
      accessibilityLabel={label}
      visible={isOpen}
      onBackdropPress={() => setOpen(false)}
      anchor={() => (
        <Button
          size="small"
          appearance="ghost"
          status="basic"
          icon="more-horizontal"
          accessibilityLabel={label}
          disabled={disabled}
          onPress={() => setOpen(true)}
        />
      )}
    >
      {options.map(({ title, icon, pack, isDanger, onPress }) => {
        const color = isDanger ? theme.textDangerColor : theme.textBasicColor;
        return (
          <MenuItem
            key={title}
            onPress={onPress}
            title={
              <Text category="label" color={color} style={layout.title}>
                {title}
              </Text>
            }
            accessoryRight={() => <Icon name={icon} pack={pack} size={20} fill={color} />}
          />
        );
      })}
    </OverflowMenu>
  );
}

interface HeaderProps {
  save: Save;
  hasChanges: boolean;
  options: readonly TemplateOption[];
  saving: boolean;
  /** Where nothing can be changed. */
  isHidden: boolean;
}

/** The menu and the save button of the template, and the question before unsaved changes are left. */
export const useSheetTemplateHeader = ({ save, hasChanges, options, saving, isHidden }: HeaderProps) => {
  const { t } = useTranslation();
  const release = useUnsavedChangesGuard(hasChanges, save, saving);
  useNavigationCustomOptions({
    headerRight: () =>
      isHidden ? null : (
        <View row align="center">
          <MoreOptionsButton options={options} disabled={saving} />
          <HeaderSaveButton
            noLabel
            icon="save-outline"
            accessibilityLabel={t('shared:common.save')}
            disabled={!hasChanges}
            status={hasChanges ? 'primary' : 'basic'}
            saving={saving}
            onPress={() => void save(release)}
          />
        </View>
      ),
  });
  return release;
};

const layout = StyleSheet.create({ title: { letterSpacing: 0.4 } });
