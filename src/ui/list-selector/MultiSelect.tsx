/*
 * Shows the chosen options of a field and opens a separate list to change them. A press hands the
 * current keys and the settings of the list to the selector hook; what is chosen there comes back
 * as a selection, which an effect turns into keys and reports through the change callback. No
 * choice is kept here: what is drawn follows the value, so the parent has to pass the reported
 * keys back in.
 */
import isEqual from 'lodash/isEqual';
import { memo, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { type TextKey, type Translate, useTranslation } from '../../i18n';
import { ChoiceField, type ChoiceFieldProps } from '../form/choices/ChoiceField';
import { Label } from '../form/FieldParts';
import { useLatest } from '../form/fieldHooks';
import { Button } from '../kit/Button';
import { CompactEmptyView } from '../kit/CompactEmptyView';
import { Icon } from '../kit/Icon';
import { Text } from '../kit/Text';
import { View } from '../kit/View';
import { useTheme } from '../theme/ThemeProvider';
import { CLEAR, type ListOption, type OptionKey, toKeys } from './options';
import type { ListSelectorParams } from './state';
import { useListSelector } from './useListSelector';

type Keys = readonly OptionKey[];

interface MultiSelectProps
  extends Omit<ChoiceFieldProps<Keys>, 'field' | 'label'>,
    Pick<ListSelectorParams, 'multiLimit' | 'searchRequired'> {
  /** Also names its list, so two lists on one screen need two names. */
  field: string;
  label: string;
  options: readonly ListOption[];
}

const EMPTY_TEXTS: Partial<Record<string, TextKey>> = {
  rpg: 'client:lookingForPlayers.filters.noRpgSystemSelected',
  language: 'client:lookingForPlayers.filters.noLanguageSelected',
  timezoneOffset: 'client:lookingForPlayers.filters.noTimezoneSelected',
};

export const getEmptyText = (t: Translate, field: string) => {
  const key = EMPTY_TEXTS[field];
  return key ? t(key) : '';
};

/**
 * One shared array, so an absent value gives the same keys on every render instead of a new list
 * each time.
 */
const NONE: Keys = [];

/** Several choices from a long list, which opens on a screen of its own; the chosen ones stand below each other. */
export const MultiSelect = memo(function MultiSelect({
  field,
  value,
  onChange,
  label,
  labelCategory,
  subtitle,
  required,
  options,
  disabled,
  error,
  style,
  ref,
  ...rest
}: MultiSelectProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const keys = value ?? NONE;
  // The settings after rest win over what the caller passes. The current keys lie under the
  // field's own name, as in rpg: { key: [1] }, so a field must not be called like one of the other
  // parameters, which it would replace.
  const [selection, open] = useListSelector(
    field,
    { ...rest, field, headerTitle: label, cleanSelection: true, multi: true, [field]: { key: keys } },
    options,
  );
  const latest = useLatest({ keys, onChange });
  // Only a new selection is meant to set this off. Keys and callback are read through latest and
  // are no dependencies, so a parent that changes the value itself does not get an old selection
  // reported over it.
  useEffect(() => {
    if (selection === undefined) return;
    const chosen = selection === CLEAR ? [] : toKeys(selection);
    // Content and order count, not identity: with keys [1], a selection of [1, 0] is reported, and
    // the same selection once more is not.
    if (!isEqual(chosen, latest.current.keys)) latest.current.onChange?.(chosen);
  }, [selection, latest]);

  // The rows stand in the order of the keys, not of the options, and a key that no option has
  // still gets its row, with a checkmark but no title.
  return (
    <ChoiceField ref={ref} role="group" error={error} style={style}>
      {() => (
        <>
          <View row align="center" style={layout.head}>
            <Label label={label} subtitle={subtitle} required={required} category={labelCategory} inline />
            <Button
              size="tiny"
              appearance="ghost"
              status="info"
              accessibilityLabel={`${t('shared:common.change')}: ${label}`}
              disabled={disabled}
              onPress={open}
            >
              {t('shared:common.change').toUpperCase()}
            </Button>
          </View>
          {keys.length === 0 ? (
            <CompactEmptyView
              text={getEmptyText(t, field)}
              icon="filter-off-outline"
              iconPack="MaterialCommunityIcons"
              iconSize={22}
              style={layout.empty}
            />
          ) : (
            keys.map(key => (
              <View key={key} row align="center" style={layout.chosen}>
                <Icon name="checkmark" size={14} fill={theme.textSuccessColor} />
                <Text category="p2" style={layout.title}>
                  {options.find(option => option.key === key)?.title}
                </Text>
              </View>
            ))
          )}
        </>
      )}
    </ChoiceField>
  );
});
MultiSelect.displayName = 'MultiSelect';

const layout = StyleSheet.create({
  head: { minHeight: 44, gap: 12 },
  empty: { paddingVertical: 12 },
  chosen: { gap: 8, paddingVertical: 3 },
  title: { flexShrink: 1 },
});
