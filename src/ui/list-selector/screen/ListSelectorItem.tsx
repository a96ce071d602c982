/*
 * Draws one row of an options list: a checkbox or radio mark, the title, and optional content at
 * the right and below. The row holds no selection of its own. A press on the row or its mark hands
 * the whole option to the parent, which answers with new `selected` and `disabled` values. The
 * pencil leaves the selection alone and navigates to the edit screen with the option's key.
 */
import type { NavigationProp, ParamListBase } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { isWeb } from '../../../core/env';
import { useTranslation } from '../../../i18n';
import { Checkbox } from '../../kit/Checkbox';
import { Icon } from '../../kit/Icon';
import { inLanguage } from '../../kit/inLanguage';
import { getPressKeys } from '../../kit/keys';
import { ListItem } from '../../kit/ListItem';
import { Radio } from '../../kit/Radio';
import { TouchableOpacity } from '../../kit/Touchable';
import { useTheme } from '../../theme/ThemeProvider';
import type { ListOption } from '../options';

interface Props {
  item: ListOption;
  selected: boolean;
  multi?: boolean;
  editScreenName?: string;
  navigation: NavigationProp<ParamListBase>;
  onItemSelected: (item: ListOption) => void;
  /**
   * Set by the list, as when its limit is reached; it adds to the option's own `disabled`.
   */
  disabled?: boolean;
}

/** Browsers know options of a list, and Tab passes them; on phones each row speaks for itself. */
const LISTBOX_OPTION: object = { role: 'option', tabIndex: -1 };

export const ListSelectorItem = memo(function ListSelectorItem({
  item,
  selected,
  multi,
  editScreenName,
  navigation,
  onItemSelected,
  disabled,
}: Props) {
  // Either side is enough: an option that is itself disabled stays off even when the list has room
  // for more.
  const isOff = !!disabled || !!item.disabled;
  const select = () => onItemSelected(item);
  const Mark = multi ? Checkbox : Radio;
  // A custom `right` wins over the pencil. The pencil needs both an `editable` option and a screen
  // to go to, so without `editScreenName` the right side stays empty.
  const drawRight = () => {
    if (item.right) return item.right();
    if (!item.editable || !editScreenName) return undefined;
    return (
      <Pencil onPress={() => navigation.navigate(editScreenName, { key: item.key, listSelector: true })} />
    );
  };
  // `||` and not `??` for the title, so an empty string shows as '--' just as a missing one does.
  return (
    <ListItem
      {...(isWeb ? LISTBOX_OPTION : { role: multi ? 'checkbox' : 'radio' })}
      {...inLanguage(item.language)}
      // Enter ticks too, but takes nothing back.
      {...(multi && selected && getPressKeys('checkbox'))}
      aria-checked={selected}
      title={item.TitleComponent ? <item.TitleComponent /> : item.title || '--'}
      description={item.description}
      left={
        <Mark
          // The row says the same.
          aria-hidden
          tabIndex={-1}
          checked={selected}
          disabled={isOff}
          onChange={select}
          style={layout.mark}
        />
      }
      right={drawRight()}
      separator={item.Below && <item.Below />}
      selected={selected}
      disabled={isOff}
      onPress={select}
      style={isOff && layout.off}
      touchContainerStyle={layout.row}
    />
  );
});

/**
 * A component of its own, so that these hooks run only for rows that have a pencil.
 */
function Pencil({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { colorBasic500 } = useTheme();
  return (
    <TouchableOpacity accessibilityLabel={t('shared:common.change')} hitSlop={10} onPress={onPress}>
      <Icon name="edit-outline" fill={colorBasic500} />
    </TouchableOpacity>
  );
}

const layout = StyleSheet.create({
  row: { minHeight: 44, justifyContent: 'center' },
  mark: { marginRight: 12 },
  off: { opacity: 0.5 },
});
