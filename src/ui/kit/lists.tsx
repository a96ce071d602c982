import { memo, type ReactElement, type Ref, useMemo } from 'react';
import {
  type FlatListProps,
  FlatList as PlatformFlatList,
  RefreshControl as PlatformRefreshControl,
  SectionList as PlatformSectionList,
  type RefreshControlProps,
  type SectionListProps,
} from 'react-native';
import { ListCell } from '../../platform/ListCell';
import { styles } from '../theme/styles';
import { useTheme } from '../theme/ThemeProvider';
import { guardRow } from './Boundary';
import { getKeyboardProps, type KeyboardAwareProps } from './ScrollView';
import { Spinner } from './Spinner';
import { getFlexStyle, View } from './View';

interface ListFrame extends KeyboardAwareProps {
  flex?: boolean | number;
}

/** Two screens of rows wait on either side of the visible one: the platform's ten hold hundreds of rows in the page. */
const WINDOW = { windowSize: 5, initialNumToRender: 14 };

type DrawRow<Info> = (info: Info) => ReactElement | null;

const useGuardedRows = <Info extends { item: unknown }>(drawRow?: DrawRow<Info> | null) =>
  useMemo(() => (drawRow ? (info: Info) => guardRow(info.item, drawRow(info)) : undefined), [drawRow]);

export type KitFlatListProps<Item> = FlatListProps<Item> & ListFrame & { ref?: Ref<PlatformFlatList<Item>> };

const KitFlatList = <Item,>({ flex, keyboardAware, style, renderItem, ...rest }: KitFlatListProps<Item>) => (
  <PlatformFlatList
    {...WINDOW}
    CellRendererComponent={ListCell}
    {...getKeyboardProps(keyboardAware)}
    {...rest}
    renderItem={useGuardedRows(renderItem)}
    style={[styles.scroll, getFlexStyle(flex), style]}
  />
);
KitFlatList.displayName = 'FlatList';
// A memoised component forgets that the row drawer gets the items' own type.
export const FlatList = memo(KitFlatList) as typeof KitFlatList;

type KitSectionListProps<Item, Section> = SectionListProps<Item, Section> &
  ListFrame & { ref?: Ref<PlatformSectionList<Item, Section>> };

const KitSectionList = <Item, Section>({
  flex,
  keyboardAware,
  style,
  renderItem,
  ...rest
}: KitSectionListProps<Item, Section>) => (
  <PlatformSectionList
    {...WINDOW}
    {...getKeyboardProps(keyboardAware)}
    {...rest}
    renderItem={useGuardedRows(renderItem)}
    style={[styles.scroll, getFlexStyle(flex), style]}
  />
);
KitSectionList.displayName = 'SectionList';
export const SectionList = memo(KitSectionList) as typeof KitSectionList;

/** A list that says when more rows are on their way. */
const KitList = <Item,>({ loadingMore, ...rest }: KitFlatListProps<Item> & { loadingMore?: boolean }) => (
  <KitFlatList
    ListFooterComponent={
      loadingMore ? (
        <View flex center pv={10}>
          <Spinner />
        </View>
      ) : null
    }
    {...rest}
  />
);
KitList.displayName = 'List';
export const List = memo(KitList) as typeof KitList;

export const RefreshControl = memo(function RefreshControl(props: RefreshControlProps) {
  const { textPrimaryColor } = useTheme();
  return <PlatformRefreshControl tintColor={textPrimaryColor} colors={[textPrimaryColor]} {...props} />;
});
RefreshControl.displayName = 'RefreshControl';
