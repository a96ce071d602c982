import { StyleSheet } from 'react-native';
import { MACRO_TYPES, type MacroType } from '../../core/clientConstants';
import { MAX_VALUES } from '../../core/constants';
import { checkIsDark } from '../../core/layout/checkIsDark';
import { useNavigation } from '../../core/navigation';
import type { ScreenProps } from '../../core/routes';
import { Toast } from '../../core/toast';
import { useTranslation } from '../../i18n';
import { MACRO_CHAR } from '../../messaging/text/markers';
import { DataHandlerView } from '../../ui/data-handler';
import {
  Button,
  CompactEmptyView,
  Icon,
  ListItem,
  RowGroup,
  Screen,
  SectionTitle,
  Text,
  useTheme,
  View,
} from '../../ui/kit';
import { getMacroCommand, MACRO_KINDS, sortMacros, useMacros } from './macros';

const SCROLL = { contentContainerStyle: { padding: 12, paddingBottom: 24, gap: 16 } };

/** The macros that can be used in a campaign. Read-only it shows what a copy of the campaign would begin with. */
export function CampaignMacros({
  route: {
    params: { campaignId, readOnly },
  },
}: ScreenProps<'CAMPAIGN_MACROS'>) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { campaign, stored, canEdit, meta } = useMacros(campaignId);
  const open = (type: MacroType, macroId?: string) =>
    navigation.navigate('CAMPAIGN_MACRO_EDIT', { campaignId, type, macroId });

  const drawSection = (type: MacroType) => {
    const macros = sortMacros(stored[type]);
    const isEditable = canEdit(type) && !readOnly;
    const create = () => {
      if (macros.length < MAX_VALUES.MACROS) open(type);
      else Toast.warning(t('shared:errors.zund/maxLimitReached'));
    };
    const { icon } = MACRO_KINDS[type];
    const hint = isEditable ? ` ${t('client:macro.list.createMacro')}` : '';
    return (
      <View key={type}>
        <SectionHeader type={type} onCreate={isEditable ? create : undefined} />
        <RowGroup>
          {macros.length === 0 && (
            <CompactEmptyView icon={icon} text={t('client:macro.list.noMacros') + hint} />
          )}
          {macros.map(({ key, name, value }) => (
            <MacroItem
              key={key}
              name={name}
              value={value}
              onPress={readOnly ? undefined : () => open(type, key)}
            />
          ))}
        </RowGroup>
      </View>
    );
  };
  return (
    <Screen level="2" scroll scrollProps={SCROLL}>
      <DataHandlerView data={campaign} meta={meta}>
        <Text category="c1" appearance="hint" mh={15}>
          {t('client:macro.list.description', { macroCharacter: <Text category="c2">{MACRO_CHAR}</Text> })}
        </Text>
        {[MACRO_TYPES.PUBLIC, MACRO_TYPES.PRIVATE].map(drawSection)}
      </DataHandlerView>
    </Screen>
  );
}

function SectionHeader({ type, onCreate }: { type: MacroType; onCreate?: () => void }) {
  const { t } = useTranslation();
  const { icon, title } = MACRO_KINDS[type];
  return (
    <View row align="center" pl={15} style={layout.head}>
      <Icon name={icon} size={18} />
      <View flex>
        <SectionTitle>{t(title)}</SectionTitle>
      </View>
      {onCreate && (
        <Button
          size="small"
          appearance="ghost"
          icon="plus-circle-outline"
          accessibilityLabel={`${t('shared:common.new')}: ${t(title)}`}
          onPress={onCreate}
        >
          {t('shared:common.new').toUpperCase()}
        </Button>
      )}
    </View>
  );
}

interface ItemProps {
  name: string;
  value: string;
  onPress?: () => void;
}

function MacroItem({ name, value, onPress }: ItemProps) {
  const theme = useTheme();
  const isLight = !checkIsDark(theme);
  return (
    <ListItem
      title={
        <Text category="s1" numberOfLines={1}>
          {name}{' '}
          <Text category="c2" color={isLight ? theme.colorSecondary700 : theme.colorSecondary300}>
            {getMacroCommand(name)}
          </Text>
        </Text>
      }
      description={value}
      descriptionNumberOfLines={2}
      rightArrow={!!onPress}
      onPress={onPress}
    />
  );
}

// Above the rows, which would cover the end of its button's focus ring.
const layout = StyleSheet.create({ head: { gap: 8, minHeight: 40, zIndex: 1 } });
