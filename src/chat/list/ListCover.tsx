import { useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTheme, View } from '../../ui/kit';

/** Most chats are there before anybody could see a shape. */
const SHAPES_AFTER = 300;

let shownShapes = 0;

/**
 * Over the messages until they stand in their place: nothing at first, then the shape of a chat. One that takes the place
 * of a shape goes on with it.
 */
export function ListCover() {
  const [isLate, setLate] = useState(() => shownShapes > 0);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), SHAPES_AFTER);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View level="2" style={layout.cover}>
      {isLate && <ChatShape />}
    </View>
  );
}

const SHAPES = [
  { width: '62%', height: 96, isOwn: false },
  { width: '48%', height: 48, isOwn: false },
  { width: '56%', height: 72, isOwn: true },
  { width: '70%', height: 96, isOwn: false },
  { width: '40%', height: 48, isOwn: true },
] as const;

/** Bubbles without words. */
export function ChatShape() {
  const theme = useTheme();
  useLayoutEffect(() => {
    shownShapes++;
    return () => {
      shownShapes--;
    };
  }, []);
  return (
    <View flex aria-busy justify="flex-end" style={layout.shapes}>
      {SHAPES.map(({ width, height, isOwn }, i) => (
        <View
          key={i}
          style={[
            layout.shape,
            { width, height, backgroundColor: theme.backgroundBasicColor3 },
            isOwn && layout.own,
          ]}
        />
      ))}
    </View>
  );
}

const layout = StyleSheet.create({
  cover: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, zIndex: 1 },
  shapes: { width: '100%', maxWidth: 820, alignSelf: 'center', gap: 16, padding: 10, paddingBottom: 40 },
  shape: { borderRadius: 10 },
  own: { alignSelf: 'flex-end' },
});
