import { Children, useId } from 'react';
import { type ImageSourcePropType, StyleSheet } from 'react-native';
import { isWeb } from '../../core/env';
import { useTheme } from '../theme/ThemeProvider';
import { Icon } from './Icon';
import { Image } from './Image';
import { forPointers } from './keys';
import { ListItem, type ListItemProps } from './ListItem';
import { RowGroup, type RowGroupProps } from './RowGroup';
import { Toggle } from './Toggle';
import { View } from './View';

/** Settings that belong together. Without any row, such as links that the build does not name, it does not show. */
export function SettingsGroup({ children, ...rest }: RowGroupProps) {
  return Children.toArray(children).length > 0 ? <RowGroup {...rest}>{children}</RowGroup> : null;
}

interface Sign {
  icon?: string;
  pack?: string;
  /** Of one colour, in place of the icon. */
  image?: ImageSourcePropType;
  /** In place of the quiet colour of all signs. */
  tint?: string;
}

export interface SettingsRowProps extends Sign, Omit<ListItemProps, 'left' | 'leftIcon' | 'leftIconProps'> {}

const drawSign = ({ icon, pack, image }: Omit<Sign, 'tint'>, tint: string) =>
  (!!icon || !!image) && (
    <View center style={layout.sign}>
      {icon ? (
        <Icon name={icon} pack={pack} size={22} fill={tint} />
      ) : (
        <Image source={image} size={22} tintColor={tint} />
      )}
    </View>
  );

/** Leads to a screen of its own, unless `rightArrow` is false. */
export function SettingsRow({ icon, pack, image, tint, disabled, ...rest }: SettingsRowProps) {
  const theme = useTheme();
  return (
    <ListItem
      rightArrow
      {...rest}
      disabled={disabled}
      left={drawSign(
        { icon, pack, image },
        disabled ? theme.textDisabledColor : (tint ?? theme.textHintColor),
      )}
      touchContainerStyle={[layout.row, rest.touchContainerStyle]}
    />
  );
}

interface SettingsSwitchProps extends Omit<SettingsRowProps, 'title' | 'action' | 'onPress' | 'right'> {
  title: string;
  value?: boolean;
  onChange: (value: boolean) => void;
}

/** On or off; a press anywhere in the row flips it. */
export function SettingsSwitch({ title, value = false, onChange, disabled, ...rest }: SettingsSwitchProps) {
  const id = useId();
  return (
    <SettingsRow
      {...rest}
      {...forPointers}
      title={title}
      descriptionId={id}
      middleContainerStyle={layout.besideSwitch}
      rightArrow={false}
      disabled={disabled}
      onPress={() => onChange(!value)}
      action={
        <View mr={5}>
          <Toggle
            checked={value}
            onChange={onChange}
            disabled={disabled}
            accessibilityLabel={title}
            aria-describedby={rest.description ? id : undefined}
            style={rowInSight}
          />
        </View>
      }
    />
  );
}

/** Who comes by keys sees the whole row, and not only its switch. */
const rowInSight: object = isWeb ? { scrollMarginBlock: 40 } : {};

const layout = StyleSheet.create({
  sign: { width: 24, marginRight: 12 },
  besideSwitch: { paddingRight: 12 },
  row: { minHeight: 48, justifyContent: 'center' },
});
