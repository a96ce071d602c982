/*
 * Draws one strip of the status bar from up to three parts: a text with a spinner, a separator,
 * and a note about writes that still wait for the server. Three thin wrappers fix some of its
 * props for being offline, for updating and for a pending sync. They spread the caller's props
 * first, so what a wrapper sets itself wins over what it is given.
 */
import { useTranslation } from '../../i18n';
import { Spinner } from '../../ui/kit/Spinner';
import { Text } from '../../ui/kit/Text';
import { type KitViewProps, View } from '../../ui/kit/View';
import { useTheme } from '../../ui/theme/ThemeProvider';
import { StatusBarContainer } from '../startup/StatusBarContainer';

interface PendingProps extends KitViewProps {
  havePendingWrites?: boolean;
}

interface Props extends PendingProps {
  text?: string;
  hideSpinner?: boolean;
}

/**
 * The spinner sits in the same block as the text, so an empty or missing text leaves out both. The
 * separator needs `row` as well as `havePendingWrites`, as it makes sense only between parts that
 * stand side by side.
 */
export function StatusBarLoading({ text, hideSpinner, havePendingWrites, row, ...rest }: Props) {
  const { colorBasic100 } = useTheme();
  return (
    <StatusBarContainer {...rest} row={row}>
      {!!text && (
        <View row center>
          <Text category="s2" color={colorBasic100}>
            {text}
          </Text>
          {!hideSpinner && <Spinner size="tiny" color={colorBasic100} style={{ marginLeft: 10 }} />}
        </View>
      )}
      {row && havePendingWrites && (
        <Text color={colorBasic100} mh={5}>
          |
        </Text>
      )}
      {havePendingWrites && (
        <Text category="s2" color={colorBasic100}>
          Sincronização pendente
        </Text>
      )}
    </StatusBarContainer>
  );
}

/**
 * The hook runs while the props are put together, so this has to be rendered as a component and
 * not called as a plain function elsewhere.
 */
export const StatusBarOffline = (props: PendingProps) => (
  <StatusBarLoading
    {...props}
    row
    text={useTranslation().t('client:template.statusBar.offline')}
    hideSpinner
  />
);
export const StatusBarUpdating = (props: PendingProps) => (
  <StatusBarLoading {...props} text="Atualizando informações" />
);
export const StatusBarPendingSync = (props: KitViewProps) => (
  <StatusBarLoading {...props} havePendingWrites />
);
