import { Spinner, View } from '../../ui/kit';

/** What stands over the list keeps clear of its ends: the pinned message above, the typing bar below. */
export const TOP_ROOM = 48;
export const TYPING_BAR_ROOM = 32;

interface Props {
  loading: boolean;
  emptyPadding?: number;
}

export const LoadingMore = ({ loading, emptyPadding = 0 }: Props) =>
  loading ? (
    <View center pv={30}>
      <Spinner size="small" />
    </View>
  ) : (
    <View pv={emptyPadding} />
  );
