import { DrawerActions, useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { AdAwareHeader, DrawerIcon, HeaderLeftIcon, HeaderRight } from '../../../app/navigation/header';
import useNavigationCustomOptions from '../../../app/navigation/headerOptions';
import type { Campaign } from '../../../data/app/records';
import { useTranslation } from '../../../i18n';
import { useIsLargeScreen, View } from '../../../ui/kit';
import { CampaignChatHeader } from './CampaignChatHeader';
import { DrawerChatIcon } from './DrawerChatIcon';
import { PrivateChatHeader } from './PrivateChatHeader';

interface ChatState {
  campaign: Campaign | undefined;
  isPrivate: boolean;
  isNewContact: boolean;
}

/** Buttons only where the drawers beside the chat can be closed. */
export const useChatHeader = (
  campaignId: string | undefined,
  { campaign, isPrivate, isNewContact }: ChatState,
) => {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isLarge = useIsLargeScreen();
  const options = useMemo(() => {
    const chatDrawer = navigation.getParent();
    const mainDrawer = chatDrawer?.getParent();
    const open = (drawer: typeof chatDrawer) => () => drawer?.dispatch(DrawerActions.openDrawer());
    const header = () => (
      <AdAwareHeader
        headerTitleAlign="flex-start"
        headerLeft={
          !isLarge && (
            <HeaderLeftIcon
              icon={() => <DrawerIcon parentDrawer={mainDrawer} />}
              accessibilityLabel={t('client:template.header.menu')}
              onPress={open(mainDrawer)}
              style={layout.button}
            />
          )
        }
        headerTitle={
          <View style={layout.title}>
            {isPrivate && campaignId ? (
              <PrivateChatHeader campaignId={campaignId} isNewContact={isNewContact} />
            ) : (
              <CampaignChatHeader campaign={campaign} />
            )}
          </View>
        }
        headerRight={
          !isLarge &&
          !isPrivate &&
          campaignId && (
            <HeaderRight
              icon={() => <DrawerChatIcon campaignId={campaignId} />}
              accessibilityLabel={t('client:report.contexts.campaign')}
              onPress={open(chatDrawer)}
              style={[layout.button, layout.right]}
            />
          )
        }
      />
    );
    return { header, headerShown: true };
  }, [t, navigation, isLarge, campaignId, campaign, isPrivate, isNewContact]);
  useNavigationCustomOptions(options);
};

const layout = StyleSheet.create({
  // As high without a title, or with one line of it: nothing moves when the rest comes.
  title: { width: '100%', height: 39 },
  // Larger than what is seen of it, into the room around it.
  button: { marginVertical: -3, marginRight: -10 },
  right: { marginLeft: -10, marginRight: 5, paddingVertical: 3 },
});
