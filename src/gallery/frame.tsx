/*
 * Shows a whole screen with its placeholder panel and, inside it, the small parts that divide or
 * frame content: rules, dashes, a highlight, an error list, an outside link and a gradient. It
 * keeps no state; the theme supplies the colours that are passed by hand.
 */
import {
  Button,
  Dash,
  Divider,
  Error,
  ExternalLink,
  HorizontalView,
  HR,
  LinearGradient,
  Screen,
  Text,
  TouchableHighlight,
  useTheme,
  View,
  VR,
} from '../ui/kit';

/**
 * Gives the highlight a press to answer without any further effect.
 */
const press = () => undefined;

export default function Frame() {
  // Read through the hook, so the lines, the highlight and the gradient take their colours from
  // the current theme. The gradient ends in the theme's own `transparent`, and its height is set
  // by style because it has no content to give it one.
  const theme = useTheme();
  return (
    <Screen
      scroll
      scrollProps={{ contentContainerStyle: { padding: 20, gap: 16 } }}
      placeholderProps={{
        iconName: 'message-circle-outline',
        title: 'No chat chosen',
        text: 'Choose a campaign on the left and its chat opens here.',
      }}
      placeholderWithBorder
    >
      <Text category="h4">A screen with a panel beside it in wide windows</Text>
      <HR marginHorizontal={0} />
      <View row align="center" style={{ height: 44 }}>
        <Button size="small" appearance="ghost" icon="edit-2-outline" accessibilityLabel="Edit" />
        <VR color={theme.colorBasicTransparent600} style={{ height: 24 }} />
        <Button size="small" appearance="ghost" icon="trash-2-outline" accessibilityLabel="Delete" />
      </View>
      <Dash dashGap={4} dashLength={6} dashThickness={1} dashColor={theme.textHintColor} />
      <HorizontalView>
        <Text>Day</Text>
        <Text>Week</Text>
        <Text>Month</Text>
      </HorizontalView>
      <Divider />
      <TouchableHighlight underlayColor={theme.colorBasicTransparent300} onPress={press}>
        <Text>Its ground answers the press</Text>
      </TouchableHighlight>
      <Error error={['Too short', 'No letters']} />
      <ExternalLink href="https://example.org">Rules of the game</ExternalLink>
      <LinearGradient colors={[theme.colorPrimary500, theme.transparent]} style={{ height: 80 }} />
    </Screen>
  );
}
