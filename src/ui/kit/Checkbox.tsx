import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Choice, type ChoiceProps } from './Choice';
import { Icon } from './Icon';

export interface CheckboxProps extends ChoiceProps {
  /** Some of what it stands for is checked, some is not. */
  indeterminate?: boolean;
}

export const Checkbox = memo(function Checkbox({ indeterminate, ...props }: CheckboxProps) {
  const filled = props.checked || indeterminate;
  return (
    <Choice
      {...props}
      role="checkbox"
      {...(indeterminate && ({ 'aria-checked': 'mixed' } as object))}
      drawMark={({ edge, ground, fill, sign }) => (
        <View
          style={[
            layout.box,
            { borderColor: indeterminate ? fill : edge },
            { backgroundColor: filled ? fill : ground },
          ]}
        >
          {filled && <Icon name={indeterminate ? 'minus' : 'checkmark'} size={18} fill={sign} />}
        </View>
      )}
    />
  );
});
Checkbox.displayName = 'Checkbox';

const layout = StyleSheet.create({
  box: {
    width: 22,
    height: 22,
    borderWidth: 2,
    borderRadius: 6,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
