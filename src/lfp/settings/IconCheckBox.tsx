/*
 * Draws a bordered box with a badge on its upper edge, two texts and a check box, and asks for the
 * opposite value when it is pressed. It holds no state: the value comes from the parent and
 * changes only when the parent passes a new one back through the props.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import type { FieldProps } from '../../ui/form';
import { Checkbox, Text, TouchableOpacity, useTheme, View } from '../../ui/kit';

/**
 * An undefined `value` counts as unchecked, so the first press on the box reports true.
 */
interface Props extends FieldProps<boolean> {
  label: string;
  description: string;
  /** Told once it is checked. */
  consequence?: string;
  badge: ReactNode;
}

/** A check box that is as large as what it explains. */
export function IconCheckBox({ value, onChange, label, description, consequence, badge, disabled }: Props) {
  const theme = useTheme();
  // Falsy while the box can be used, so the texts get a colour of their own only when it is
  // disabled.
  const ink = disabled && theme.textDisabledColor;
  return (
    <TouchableOpacity
      // For the pointer alone: the check box in it is what is read out and reached by keys.
      role="none"
      focusable={false}
      disabled={disabled}
      onPress={() => onChange?.(!value)}
      style={[
        layout.box,
        { borderColor: value && !disabled ? theme.textPrimaryColor : theme.colorBasicTransparent400 },
        !!value && { backgroundColor: theme.colorPrimaryTransparent100 },
      ]}
    >
      <View style={layout.onEdge}>{badge}</View>
      <Text category="s2" textAlign="center" color={ink}>
        {label}
      </Text>
      <Text category="c1" appearance="hint" textAlign="center" color={ink} style={layout.description}>
        {description}
      </Text>
      {!!value && !!consequence && (
        <Text category="c1" textAlign="center" color={ink}>
          {consequence}
        </Text>
      )}
      <Checkbox checked={!!value} onChange={onChange} disabled={disabled} accessibilityLabel={label} />
    </TouchableOpacity>
  );
}

/**
 * The badge is outside the flow and reaches 14 above the box, so a parent must not clip it.
 * `description` takes the spare height, which keeps the check box at the bottom when the box is
 * stretched.
 */
const layout = StyleSheet.create({
  box: {
    flex: 1,
    alignItems: 'center',
    gap: 6,
    paddingTop: 24,
    paddingBottom: 12,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 12,
  },
  onEdge: { position: 'absolute', top: -14, left: 0, right: 0, alignItems: 'center' },
  description: { flex: 1 },
});
