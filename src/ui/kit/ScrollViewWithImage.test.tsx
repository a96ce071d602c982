import { render, screen } from '@testing-library/react';
import { StyleSheet } from 'react-native';
import { expect, it } from 'vitest';
import { ScrollViewWithImage } from './ScrollViewWithImage';
import { Text } from './Text';

it.each([
  ['a square picture', 'https://a.b/c.png', undefined, 230],
  ['a low one', 'https://a.b/c.png', 200, 60],
  ['no picture', undefined, undefined, 60],
])('begins the content over %s', (_, avatarUrl, maxHeight, top) => {
  const { container } = render(
    <ScrollViewWithImage item={{ avatarUrl }} maxHeight={maxHeight}>
      {scroll => <Text>{JSON.stringify(StyleSheet.flatten(scroll.contentContainerStyle).paddingTop)}</Text>}
    </ScrollViewWithImage>,
  );
  expect(screen.getByText(top)).toBeTruthy();
  expect(!!container.querySelector('img')).toBe(!!avatarUrl);
});
