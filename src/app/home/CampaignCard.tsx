/*
 * Lays out a picture, a name and a description inside `Card`, which gives the press area and the
 * frame. The same `onPress` goes to the card and to the small button at its foot, so either press
 * ends in one handler. A description is cut after three lines and a name after one, which keeps
 * long listings from stretching the row.
 */
import type { ReactNode } from 'react';
import { type ImageSourcePropType, StyleSheet } from 'react-native';
import { Button, Image, Text, View } from '../../ui/kit';
import { Card } from './Card';

interface Props {
  name: string;
  description?: string;
  picture: ImageSourcePropType;
  /** Lies over the picture. */
  badge?: ReactNode;
  /**
   * The text on the button. Its spoken label adds the name, so buttons with equal text can be told
   * apart.
   */
  button: string;
  onPress: () => void;
}

/** A story to enter: the card and its button do the same. */
export const CampaignCard = ({ name, description, picture, badge, button, onPress }: Props) => (
  <Card
    name={name}
    width={220}
    onPress={onPress}
    action={
      <View align="flex-end" mt={20}>
        <Button size="tiny" appearance="outline" accessibilityLabel={`${button}: ${name}`} onPress={onPress}>
          {button}
        </Button>
      </View>
    }
  >
    <View>
      <Image source={picture} resizeMode="cover" alt="" style={layout.picture} />
      {badge}
    </View>
    <Text category="s1" numberOfLines={1} mt={10}>
      {name}
    </Text>
    <Text category="c1" appearance="hint" numberOfLines={3}>
      {description}
    </Text>
  </Card>
);

/**
 * 200 is the card's width of 220 less the padding of 10 that `Card` has on either side.
 */
const layout = StyleSheet.create({ picture: { width: 200, height: 160, borderRadius: 10 } });
