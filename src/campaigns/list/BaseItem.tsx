import { memo, type ReactNode, useState } from 'react';
import { StyleSheet } from 'react-native';
import { CHAT_STATUS, CHAT_TYPES, CHAT_USER_STATUS } from '../../core/chatEnums';
import { FONTS } from '../../core/layout';
import { ROUTE_SELECTED_CAMPAIGN, useSyncData } from '../../core/syncData';
import { useUserCampaign } from '../../data/app';
import type { Chat } from '../../data/app/records';
import { useTranslation } from '../../i18n';
import { isCampaignMuted } from '../../messaging/chats/mute';
import { keepTypingFor } from '../../ui/input-toolbar/typingForChat';
import { Icon, ListItem, Text, useTheme, View } from '../../ui/kit';
import type { ListItemProps } from '../../ui/kit/ListItem';
import { canHover } from '../../ui/kit/pointer';
import { walkedRow } from '../../ui/kit/walkRows';
import { ICONS } from '../../ui/theme/iconPacks';
import { type ChatAvatar, ChatItemAvatar, checkIsChatActive } from './ChatItemAvatar';
import { ChatItemRight } from './ChatItemRight';
import { Mark } from './Mark';
import { OptionsMenu } from './OptionsMenu';

const { DELETED, LEFT_CHAT, LOADING, UNAVAILABLE } = CHAT_STATUS;

export interface BaseItemProps extends ChatAvatar {
  item: Chat;
  /** In place of the row's name. */
  title?: ReactNode;
  description: ReactNode;
  unreadCount?: number;
  askedToJoinCount?: number;
  isLookingForPlayers?: boolean;
  hideShowMoreOptions?: boolean;
  onPress: () => void;
}

/** Another chat that opens draws only this anew: what the row holds stays as it is. */
function SelectableRow({ chatId, ...rest }: ListItemProps & { chatId: string }) {
  const theme = useTheme();
  const [selected] = useSyncData(ROUTE_SELECTED_CAMPAIGN);
  const isSelected = selected === chatId;
  return (
    <>
      {isSelected && <View style={[layout.marker, { backgroundColor: theme.colorSuccess500 }]} />}
      <ListItem {...rest} selected={isSelected} />
    </>
  );
}

/** The frame of every row of the chat list. */
export const BaseItem = memo(function BaseItem({
  item,
  title,
  description,
  AvatarComponent,
  avatarProps,
  unreadCount,
  askedToJoinCount,
  isLookingForPlayers,
  hideShowMoreOptions,
  onPress,
}: BaseItemProps) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [record] = useUserCampaign(item.key);
  const [areOptionsVisible, setOptionsVisible] = useState(false);
  const showOptions = () => setOptionsVisible(true);
  const { key, name, type, status, userStatus, lastActivityAt } = item;
  const open = () => {
    // It may open a moment later. A request to join opens its listing, where nothing is written.
    if (type !== CHAT_TYPES.ATJ) keepTypingFor(key);
    onPress();
  };
  const isMuted = isCampaignMuted(record?.muted);
  const isCalling = !!unreadCount && !isMuted;
  const isCutOff = status === LEFT_CHAT || status === UNAVAILABLE;
  const isArchived = userStatus === CHAT_USER_STATUS.ARCHIVED;
  const avatar = { AvatarComponent, avatarProps };
  return (
    <View {...walkedRow} style={status === DELETED && layout.faded}>
      <SelectableRow
        chatId={key}
        onPress={checkIsChatActive(status) ? open : undefined}
        disabled={status === LOADING}
        // With a pointer the menu slides in at the row's end.
        onLongPress={hideShowMoreOptions || canHover() ? undefined : showOptions}
        touchContainerStyle={layout.touchArea}
        left={
          <View mr={12} overflowVisible>
            <ChatItemAvatar {...avatar} {...{ title: name, status, unreadCount, askedToJoinCount }} />
          </View>
        }
        title={
          <Text category="s1" numberOfLines={1} style={isCalling && layout.calling}>
            {title ?? name}
          </Text>
        }
        description={
          <View row align="flex-end" style={layout.foot}>
            <View flex>
              {description}
              {(isCutOff || isArchived) && (
                <View row style={layout.marks}>
                  {isCutOff && (
                    <Mark
                      name={t(
                        `client:chat.removedInput.${status === LEFT_CHAT ? 'cannotSendCampaign' : 'cannotSendUser'}`,
                      )}
                    >
                      <Icon
                        name="chat-remove"
                        pack={ICONS.MaterialCommunityIcons}
                        size={18}
                        fill={theme.textDangerColor}
                      />
                    </Mark>
                  )}
                  {isArchived && (
                    <Mark name={t('client:chatList.archive.chatArchived')}>
                      <Icon name="archive" size={18} />
                    </Mark>
                  )}
                </View>
              )}
            </View>
            <ChatItemRight {...{ type, status, lastActivityAt, isMuted, isLookingForPlayers, isCalling }} />
          </View>
        }
        HoverMenuComponent={
          !hideShowMoreOptions && (
            <OptionsMenu
              key={key}
              {...avatar}
              chat={item}
              visible={areOptionsVisible}
              onPress={showOptions}
              onDismiss={() => setOptionsVisible(false)}
            />
          )
        }
      />
    </View>
  );
});
BaseItem.displayName = 'BaseItem';

const layout = StyleSheet.create({
  faded: { opacity: 0.3 },
  marker: {
    position: 'absolute',
    left: 0,
    top: 1,
    bottom: 1,
    width: 4,
    borderTopRightRadius: 4,
    borderBottomRightRadius: 4,
  },
  touchArea: {
    borderRadius: 10,
    marginVertical: 1,
    paddingVertical: 10,
    // Of a row whose text takes two lines: none grows when its text comes.
    minHeight: 79,
    justifyContent: 'center',
  },
  calling: { fontFamily: FONTS.BOLD },
  foot: { gap: 8, marginTop: 1 },
  marks: { gap: 6, marginTop: 4 },
});
