/*
 * Draws a divider with a short text and, below it, one icon button for each provider passed in. It
 * holds no state of its own: busy comes from the caller, any non-empty value disables all the
 * buttons, and the button whose name equals it shows the spinner.
 */
import { StyleSheet } from 'react-native';
import apple from '../../../common/assets/welcome/apple.png';
import { useTranslation } from '../../i18n';
import type { ButtonProps } from '../../ui/kit/Button';
import { Button } from '../../ui/kit/Button';
import { Text } from '../../ui/kit/Text';
import { View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';
import type { Social } from './providers';

interface Props {
  /** Whose buttons to show, in this order. */
  socials: readonly Social[];
  /** What is under way; nothing else can be pressed meanwhile. */
  busy?: string;
  onLogin: Record<Social, () => void>;
}

/**
 * A Record over Social, so a newly added provider does not compile until it has a mark here. Each
 * mark is spread into its Button, which takes either an image or the name of an icon.
 */
const MARKS: Record<Social, Pick<ButtonProps, 'icon' | 'iconImage'>> = {
  Apple: { iconImage: apple },
  Google: { icon: 'google' },
  Facebook: { icon: 'facebook' },
};

export function SocialsBar({ socials, busy, onLogin }: Props) {
  const { t } = useTranslation();
  const { colorBasic100: light } = useTheme();
  // The same element stands on both sides of the text. With flex 1 each line takes half of the
  // width that the text leaves.
  const rule = <View style={[layout.rule, { backgroundColor: light }]} />;
  return (
    <View style={layout.bar}>
      <View row align="center" style={layout.separator}>
        {rule}
        <Text category="c2" color={light}>
          {t('client:auth.login.orContinueWith')}
        </Text>
        {rule}
      </View>
      <View row center style={layout.buttons}>
        {socials.map(name => (
          <Button
            key={name}
            accessibilityLabel={name}
            status="control"
            {...MARKS[name]}
            iconSize={20}
            loading={busy === name}
            disabled={!!busy}
            onPress={onLogin[name]}
            style={layout.button}
          />
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  bar: { gap: 12 },
  separator: { gap: 12 },
  rule: { flex: 1, height: 1, opacity: 0.4 },
  buttons: { gap: 12 },
  button: { width: 72 },
});
