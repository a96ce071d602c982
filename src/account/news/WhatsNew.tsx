import type { ScreenProps } from '../../core/routes';
import { useTranslation } from '../../i18n';
import { FlatList, Screen } from '../../ui/kit';
import { getReadingStop } from '../../ui/kit/keys';
import { FirstAdventure } from './FirstAdventure';
import { NewsItem } from './NewsItem';
import { useNews } from './useNews';

/** What the last versions of the app have brought. A new player, who knows none of them, finds a welcome instead. */
export const WhatsNew = ({ route: { params } }: ScreenProps<'WHATS_NEW'>) => {
  const { t } = useTranslation();
  const news = useNews();
  return (
    <Screen>
      <FlatList
        flex
        {...getReadingStop(t('client:settings.app.whatsNew'))}
        data={params?.isFirst ? [] : news}
        ListHeaderComponent={params?.isFirst ? <FirstAdventure /> : null}
        keyExtractor={({ version }) => version}
        renderItem={({ item, index }) => <NewsItem item={item} isNew={index === 0} />}
        contentContainerStyle={{ padding: 15, paddingTop: 8 }}
      />
    </Screen>
  );
};
