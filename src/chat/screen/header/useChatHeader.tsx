import { DrawerActions, useNavigation } from '@react-navigation/native';
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { AdAwareHeader, HeaderLeftIcon, HeaderRight } from '../../../app/navigation/header';
import { DrawerIcon } from '../../../app/navigation/header/DrawerIcon';
import useNavigationCustomOptions from '../../../app/navigation/headerOptions';
import type { ScreenOptions } from '../../../app/navigation/screenOptions';
import type { ScreenProps } from '../../../core/routes';
import { SECOND } from '../../../core/time';
import { useLoadingChatList } from '../../../messaging/loaders/loadingChatList';
import { useIsLargeScreen, View } from '../../../ui/kit';
import { useLasting } from '../../../ui/useLasting';
import { useChatState } from '../useChatState';
import { useChatId } from '../useShownChat';
import { CampaignChatHeader } from './CampaignChatHeader';
import { DrawerChatIcon } from './DrawerChatIcon';
import { PrivateChatHeader } from './PrivateChatHeader';

/** Buttons only where the drawers beside the chat can be closed. */
function ChatScreenHeader({ params }: { params: ScreenProps<'CHAT'>['route']['params'] | undefined }) {
  const navigation = useNavigation();
  const isLarge = useIsLargeScreen();
  const chatId = useChatId(params);
  const { campaign, isPrivate, isNewContact, isGone } = useChatState(chatId);
  const isListLoading = useLoadingChatList();
  const isMissing = useLasting(isGone && !isListLoading, 4 * SECOND);
  const chatDrawer = navigation.getParent();
  const mainDrawer = chatDrawer?.getParent();
  const open = (drawer: typeof chatDrawer) => () => drawer?.dispatch(DrawerActions.openDrawer());
  return (
    <AdAwareHeader
      headerTitleAlign="flex-start"
      headerLeft={
        !isLarge && (
          <HeaderLeftIcon
            icon={() => <DrawerIcon parentDrawer={mainDrawer} />}
            onPress={open(mainDrawer)}
            style={layout.button}
          />
        )
      }
      headerTitle={
        <View style={layout.title}>
          {isPrivate && chatId ? (
            <PrivateChatHeader campaignId={chatId} isNewContact={isNewContact} />
          ) : (
            <CampaignChatHeader campaign={campaign} />
          )}
        </View>
      }
      headerRight={
        !isLarge &&
        !isPrivate &&
        !isMissing &&
        chatId && (
          <HeaderRight
            icon={() => <DrawerChatIcon campaignId={chatId} />}
            onPress={open(chatDrawer)}
            style={[layout.button, layout.right]}
          />
        )
      }
    />
  );
}

/** It follows the chat by itself: other options would draw the navigator anew. */
const OPTIONS: ScreenOptions = {
  headerShown: true,
  header: ({ route }) => (
    <ChatScreenHeader params={route.params as ComponentProps<typeof ChatScreenHeader>['params']} />
  ),
};
export const useChatHeader = () => useNavigationCustomOptions(OPTIONS);

const layout = StyleSheet.create({
  // As high without a title, or with one line of it: nothing moves when the rest comes.
  title: { width: '100%', height: 39 },
  // Larger than what is seen of it, into the room around it.
  button: { marginVertical: -3, marginRight: -10 },
  right: { marginLeft: -10, marginRight: 5, paddingVertical: 3 },
});
