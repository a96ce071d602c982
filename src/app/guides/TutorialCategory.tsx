/*
 * Draws a small coloured label with the translated name of a guide category, the starter guides in
 * the warning colours and the campaign ones in the primary colours.
 */
import { StyleSheet } from 'react-native';
import { Text, useTheme, View } from '../../ui/kit';
import { useTutorialCategory } from './accessors';
import type { GuideCategory } from './keys';

/** A pill that names the kind of a guide. */
export function TutorialCategory({ category }: { category: GuideCategory }) {
  const theme = useTheme();
  const named = useTutorialCategory(category);
  // GM and DEEP_DIVE have no title in the accessor, so they draw nothing. The check comes after
  // both hooks, which must run at every render.
  if (!named) return null;
  // The ground is light in both themes.
  const [ground, ink] =
    named.status === 'warning'
      ? [theme.colorWarning200, theme.colorWarning800]
      : [theme.colorPrimary200, theme.colorPrimary700];
  return (
    <View style={[layout.pill, { backgroundColor: ground }]}>
      <Text category="s2" color={ink} style={layout.text}>
        {named.title}
      </Text>
    </View>
  );
}

const layout = StyleSheet.create({
  pill: { alignSelf: 'flex-start', borderRadius: 5, paddingHorizontal: 6, paddingVertical: 1 },
  text: { fontSize: 12, lineHeight: 18, letterSpacing: 0.4 },
});
