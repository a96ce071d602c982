import { useWindowDimensions } from 'react-native';
import { AdBanner } from '../../app/ads';
import { View } from '../../ui/kit';

export function LookingForPlayersItemAd({ width }: { width?: number }) {
  const screen = useWindowDimensions();
  return (
    <View center pv={10} style={{ width: width ?? screen.width, maxWidth: '100%' }}>
      <AdBanner center size={AdBanner.AdSize.MEDIUM_RECTANGLE} />
    </View>
  );
}
