import { StyleSheet } from 'react-native';
import { FIELD_LIMITS } from '../../core/constants';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { FiltersButton } from '../../ui/FiltersButton';
import { BadgeCounter, Search, Text, useTheme, View } from '../../ui/kit';
import type { KitViewProps } from '../../ui/kit/View';
import { getTypeLook, LFPBadgeType } from '../../ui/listings';
import type { StoredFilter } from '../filters/lfpFilters';
import { countFilters, getChosenTypes } from '../filters/serverFilters';
import { READING_WIDTH } from './grid';

interface Props extends Pick<KitViewProps, 'onLayout' | 'style'> {
  onChangeSearch: (text: string) => void;
  filters: StoredFilter;
}

/** Each pause of this length starts a search on the server. */
const TYPING_PAUSE = 800;

export const useOpenFilters = () => {
  const navigation = useNavigation();
  return () =>
    navigation.navigate('LOOKING_FOR_PLAYERS_FILTERS_STACK', { screen: 'LOOKING_FOR_PLAYERS_FILTERS' });
};

function FilterButton({ filters }: Pick<Props, 'filters'>) {
  const theme = useTheme();
  const openFilters = useOpenFilters();
  const count = countFilters(filters);
  return (
    <View overflowVisible>
      <FiltersButton count={count} onPress={openFilters} style={layout.button} />
      <BadgeCounter
        counter={count}
        color={theme.colorPrimary800}
        borderColor={theme.backgroundBasicColor1}
        style={layout.count}
      />
    </View>
  );
}

export function LookingForPlayersFiltersBar({ onChangeSearch, filters, onLayout, style }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View
      level="1"
      onLayout={onLayout}
      style={[layout.bar, { borderColor: theme.backgroundBasicColor4 }, style]}
    >
      <View row align="center" overflowVisible style={layout.search}>
        <View flex>
          <Search
            timeout={TYPING_PAUSE}
            of={t('client:lookingForPlayers.title')}
            onChangeText={text => onChangeSearch(text.slice(0, FIELD_LIMITS.LFP_FIELDS))}
          />
        </View>
        <FilterButton filters={filters} />
      </View>
      <View row center style={layout.types}>
        <Text category="c1" appearance="hint">
          {t('client:lookingForPlayers.filters.showing')}
        </Text>
        {getChosenTypes(filters).map(type => (
          // Its word makes the row the legend of the cards below.
          <LFPBadgeType key={type} type={type} style={layout.type}>
            {getTypeLook(type) ? t(`client:lookingForPlayers.types.${type}`) : undefined}
          </LFPBadgeType>
        ))}
      </View>
    </View>
  );
}

const layout = StyleSheet.create({
  // At its top there is room for focus rings, which the header would cover.
  bar: { paddingHorizontal: 12, paddingTop: 4, paddingBottom: 10, gap: 8, borderBottomWidth: 1 },
  search: { gap: 8, width: '100%', maxWidth: READING_WIDTH, alignSelf: 'center' },
  button: { width: 44 },
  count: { position: 'absolute', right: -6, bottom: -6 },
  types: { gap: 6, flexWrap: 'wrap' },
  type: { paddingHorizontal: 8 },
});
