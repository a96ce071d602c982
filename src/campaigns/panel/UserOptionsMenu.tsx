/*
 * Puts a “more” button at a member's row and opens a menu with what can be done with that user.
 * The options come from useUserOptions and the open state lives here: the button only opens, and
 * the menu closes through its dismissal. The menu's header repeats avatar and name, so it stays
 * clear whom the choice will affect.
 */
import { useState } from 'react';
import { getUserName, useUser } from '../../data/app';
import { useTranslation } from '../../i18n';
import { AvatarUser } from '../../ui/avatar';
import { Button } from '../../ui/kit';
import { UserOnlyName } from '../../ui/names';
import { MoreOptions } from '../../ui/options';
import { useUserOptions } from './useUserOptions';

/** The button at a member's row, with what it opens. */
export function UserOptionsMenu({ userId, campaignId }: { userId: string; campaignId: string }) {
  const { t } = useTranslation();
  const [user] = useUser(userId);
  const [isOpen, setOpen] = useState(false);
  const options = useUserOptions(userId, campaignId);
  // Used for both the button and the menu, so that a screen reader tells the rows apart by the
  // person's name.
  const name = `${t('shared:common.options')}: ${getUserName(userId, user)}`;
  return (
    <MoreOptions
      accessibilityLabel={name}
      visible={isOpen}
      onDismiss={() => setOpen(false)}
      options={options}
      HeaderComponent={
        <>
          <AvatarUser userId={userId} size="small" />
          <UserOnlyName userId={userId} category="s1" />
        </>
      }
    >
      <Button
        size="tiny"
        appearance="ghost"
        status="basic"
        icon="more-horizontal"
        accessibilityLabel={name}
        aria-haspopup="menu"
        onPress={() => setOpen(true)}
      />
    </MoreOptions>
  );
}
