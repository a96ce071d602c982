import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon, Spinner, Text, useTheme, View } from '../../ui/kit';

export function LookingForPlayersFooter({ endReached, loading }: { endReached: boolean; loading: boolean }) {
  const { t } = useTranslation();
  const theme = useTheme();
  if (!endReached || loading) {
    return (
      <View center style={layout.loading}>
        <Spinner />
      </View>
    );
  }
  const arrow = <Icon name="arrow-upward-outline" size={18} fill={theme.textInfoColor} />;
  return (
    <View row center style={[layout.end, { borderColor: theme.textInfoColor }]}>
      {arrow}
      <Text category="s2" status="info">
        {t('client:lookingForPlayers.list.noMoreCampaigns')}
      </Text>
      {arrow}
    </View>
  );
}

const layout = StyleSheet.create({
  // As high as the end with its margins: nothing moves when it comes.
  loading: { height: 90 },
  end: {
    alignSelf: 'center',
    gap: 8,
    height: 42,
    marginTop: 16,
    marginBottom: 32,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: 10,
  },
});
