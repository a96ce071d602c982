/*
 * Shows a spinner while a search runs, and otherwise a small button that submits it. `hasContact`
 * changes only the label: the press calls the same `onPress` either way, and the caller decides
 * what follows.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n';
import { Icon, Pill, Spinner, useTheme, View } from '../../ui/kit';

interface Props {
  /**
   * While this is true the button is not there at all, so it cannot be pressed a second time.
   */
  searching: boolean;
  /** One contact matches, and will be chosen. */
  hasContact: boolean;
  onPress: () => void;
}

export function SubmitSearch({ searching, hasContact, onPress }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  return (
    <View center style={layout.place}>
      {searching ? (
        <Spinner size="tiny" />
      ) : (
        <Pill
          status="info"
          size="small"
          hitSlop={12}
          onPress={onPress}
          iconRight={<Icon name="corner-down-left" size={14} fill={theme.colorInfo900} />}
          style={layout.pill}
        >
          {t(hasContact ? 'client:contactList.select' : 'client:contactList.search')}
        </Pill>
      )}
    </View>
  );
}

const layout = StyleSheet.create({ place: { marginRight: 10, minWidth: 32 }, pill: { gap: 4 } });
