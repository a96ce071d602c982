import { memo, useEffect, useMemo, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { Character, SheetTemplateItem } from '../../core/records';
import { useCampaign } from '../../data/app';
import { useTranslation } from '../../i18n';
import { checkCampaignIsDeleted } from '../../messaging/chats/campaigns';
import { useCampaignPermissions } from '../../messaging/permissions/accessors';
import { ACTIONS } from '../../messaging/permissions/actions';
import { useSheetTemplate } from '../../messaging/sheets/accessors';
import { Button, CompactEmptyView, Spinner, View } from '../../ui/kit';
import { getReadingStop } from '../../ui/kit/keys';
import { AnimatedFlatList, type StickyPageProps } from '../screen/stickyPages';
import { surface } from '../surface';
import { CharacterLogItem } from './CharacterLogItem';
import { getLoggedChanges } from './logItems';
import { useCharacterChanges } from './useCharacterChanges';

const NONE: SheetTemplateItem[] = [];

interface Props {
  character: Pick<Character, 'key'>;
  campaignId: string;
  page: StickyPageProps;
  isSelected: boolean;
}

/**
 * What has changed on a character. It is read when the character opens, and further back on demand. It does not follow
 * what comes while it is read, but who comes back to it after a change finds that.
 */
export const CharacterLog = memo(function CharacterLog({ character, campaignId, page, isSelected }: Props) {
  const { t } = useTranslation();
  const [changes, { loading, haveMore, loadMore, refresh, error }] = useCharacterChanges(
    campaignId,
    character.key,
  );
  const readFor = useRef(character);
  useEffect(() => {
    if (!isSelected || readFor.current === character) return;
    readFor.current = character;
    refresh().catch(() => undefined); // `error` tells of it
    // oxlint-disable-next-line react/exhaustive-deps -- only at the moment of coming back
  }, [isSelected]);
  const [template] = useSheetTemplate(campaignId);
  const canViewHidden = useCampaignPermissions(campaignId, character.key)[
    ACTIONS.CHARACTER_FIELDS.VIEW_HIDDEN
  ];
  const logged = useMemo(
    () => getLoggedChanges(changes, template?.sheetTemplate ?? NONE, canViewHidden),
    [changes, template, canViewHidden],
  );

  // The server shows it to members alone, and this device keeps none.
  const isClosed = checkCampaignIsDeleted(useCampaign(campaignId)[0]);
  const isEmpty = logged.length === 0;
  const readOn = () => void loadMore().catch(() => undefined); // `error` tells of it
  // A page of changes that this reader may not see must not end the log.
  const needsMore = isEmpty && haveMore && !loading && !error;
  useEffect(() => {
    if (needsMore) readOn();
    // oxlint-disable-next-line react/exhaustive-deps -- `readOn` is new at each drawing
  }, [needsMore]);

  const drawEnd = () => {
    if (error && isClosed) {
      return (
        <View level="1" style={surface.whole}>
          <CompactEmptyView icon="lock-outline" text={t('shared:errors.zund/notAllowed')} />
        </View>
      );
    }
    if (error) return <Failed retry={isEmpty ? () => void refresh().catch(() => undefined) : readOn} />;
    if (isEmpty || loading || !haveMore) return null;
    return (
      <Button size="tiny" appearance="outline" onPress={readOn} style={layout.more}>
        {t('client:character.log.loadMore')}
      </Button>
    );
  };
  return (
    <AnimatedFlatList
      {...page}
      {...(!isEmpty && getReadingStop(t('client:titles.log')))}
      data={logged}
      keyExtractor={({ change }) => change.key}
      renderItem={({ item }) => <CharacterLogItem {...item} />}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={
        error ? null : loading || needsMore ? (
          <Spinner size="small" style={layout.more} />
        ) : (
          <View level="1" style={surface.whole}>
            <CompactEmptyView icon="clock-outline" text={t('client:character.log.thisCharacterHasChanges')} />
          </View>
        )
      }
      ListFooterComponent={drawEnd()}
    />
  );
});
CharacterLog.displayName = 'CharacterLog';

const Gap = () => <View style={layout.gap} />;

function Failed({ retry }: { retry: () => void }) {
  const { t } = useTranslation();
  return (
    <View level="1" style={[surface.whole, layout.failed]}>
      <CompactEmptyView
        icon="wifi-off-outline"
        text={t('client:template.dataHandlerView.errorText')}
        textComponent={
          <Button size="tiny" appearance="outline" onPress={retry}>
            {t('client:template.dataHandlerView.retry')}
          </Button>
        }
      />
    </View>
  );
}

const layout = StyleSheet.create({
  gap: { height: 12 },
  more: { alignSelf: 'center', marginTop: 12 },
  failed: { marginTop: 12 },
});
