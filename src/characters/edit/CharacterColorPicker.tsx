/*
 * Offers the fixed list of character colours as a group of round radio buttons. A press on the
 * third one reports 2, through the `pick` that the choice field around them hands down. The chosen
 * one gets a ring of its own colour and a check mark in whichever of two theme colours is picked
 * as readable on it.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { CHAR_COLORS } from '../../core/constants';
import { useTranslation } from '../../i18n';
import { ChoiceField, type ChoiceFieldProps } from '../../ui/form/choices/ChoiceField';
import { Icon, TouchableOpacity, useTheme, View } from '../../ui/kit';
import { chooseWithArrows } from '../../ui/kit/keys';
import { chooseReadable } from '../../ui/theme/contrast';
import { getColorName } from '../colorNames';

/** Its value is a place in the list of colours. */
export const CharacterColorPicker = memo(function CharacterColorPicker({
  value,
  onChange,
  disabled,
  ...rest
}: ChoiceFieldProps<number>) {
  const { t } = useTranslation();
  const theme = useTheme();
  // Tab reaches one swatch, the chosen one or the first while there is no value, and the others
  // have a `tabIndex` of -1. When disabled, all of them have -1.
  return (
    <ChoiceField {...rest} role="radiogroup">
      {pick => (
        <View row {...chooseWithArrows} style={layout.colors}>
          {CHAR_COLORS.map((color, i) => (
            <TouchableOpacity
              key={color}
              role="radio"
              aria-checked={i === value}
              accessibilityLabel={getColorName(color, t)}
              {...({ tabIndex: !disabled && i === (value ?? 0) ? 0 : -1 } as object)}
              disabled={disabled}
              onPress={() => pick(onChange)(i)}
              style={[layout.ring, i === value && { borderColor: color }]}
            >
              <View center style={[layout.swatch, { backgroundColor: color }]}>
                {i === value && (
                  <Icon
                    name="checkmark"
                    size={22}
                    fill={chooseReadable(color, theme.colorBasic100 ?? '', theme.colorBasic1100 ?? '')}
                  />
                )}
              </View>
            </TouchableOpacity>
          ))}
        </View>
      )}
    </ChoiceField>
  );
});
CharacterColorPicker.displayName = 'CharacterColorPicker';

/**
 * Five rings take 5 * 44 + 4 * 14 = 276, six would take 334 and no longer fit into 330. Border and
 * padding of a ring make 3 + 3 = 6, which the margin of -6 takes back, so that the colours line up
 * with the column.
 */
const layout = StyleSheet.create({
  // The ring stands out of the column, the colours in it: five and four, also in the narrowest side panel.
  colors: { marginHorizontal: -6, maxWidth: 330, flexWrap: 'wrap', columnGap: 14, rowGap: 8 },
  ring: { width: 44, height: 44, borderRadius: 22, borderWidth: 3, borderColor: 'transparent', padding: 3 },
  swatch: { flex: 1, borderRadius: 20 },
});
