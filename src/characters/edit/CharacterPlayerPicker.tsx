/*
 * Lists people with a checkbox each and keeps the choice as a map from user id to true. The ids to
 * list are settled first, then their users are loaded, and the rows are sorted by name. A press
 * builds a new map and reports it through the `pick` of the choice field around the rows.
 */
import omit from 'lodash/omit';
import sortBy from 'lodash/sortBy';
import { Fragment, memo } from 'react';
import { StyleSheet } from 'react-native';
import type { Character } from '../../core/records';
import { getUserName, useCampaign, useUsers } from '../../data/app';
import { AvatarUser } from '../../ui/avatar';
import { ChoiceField, type ChoiceFieldProps } from '../../ui/form/choices/ChoiceField';
import { Checkbox, HR, ListItem, useTheme } from '../../ui/kit';

type Players = NonNullable<Character['players']>;

interface Props extends ChoiceFieldProps<Players> {
  campaignId: string;
}

/** Who plays a character, out of the campaign's members. Who may not choose sees the chosen ones. */
export const CharacterPlayerPicker = memo(function CharacterPlayerPicker({
  value = {},
  onChange,
  campaignId,
  disabled,
  ...rest
}: Props) {
  const theme = useTheme();
  const [campaign] = useCampaign(campaignId);
  // A chosen player who is no longer a member has no row while choosing is allowed, but stays in
  // the map, since a press changes only its own id.
  const userIds = disabled ? Object.keys(value) : (campaign?.membersArray ?? []);
  const [users, { loading }] = useUsers(userIds);
  // `users` matches `userIds` by place, so the names have to be joined to the ids before sorting.
  // Rows without a name go last.
  const people = sortBy(
    userIds.map((userId, i) => ({ userId, name: users?.[i]?.name })),
    'name',
  );
  // Removing drops the key instead of storing false, so that an empty map means that nobody plays.
  // From { a: true }, pressing a gives {} and pressing b gives { a: true, b: true }.
  const toggle = (userId: string): Players =>
    value[userId] ? (omit(value, userId) as Players) : { ...value, [userId]: true };
  // The whole row acts as the checkbox, so the drawn one is hidden from screen readers. While
  // users load, a row without a name has a blank title.
  return (
    <ChoiceField {...rest} role="group">
      {pick =>
        people.map(({ userId, name }, i) => (
          <Fragment key={userId}>
            {i > 0 && <HR marginVertical={0} marginHorizontal={0} color={theme.colorBasicTransparent200} />}
            <ListItem
              role="checkbox"
              aria-checked={!!value[userId]}
              aria-disabled={disabled}
              title={loading && !name ? ' ' : getUserName(userId, { name })}
              disabled={disabled}
              onPress={disabled ? undefined : () => pick(onChange)(toggle(userId))}
              left={<AvatarUser userId={userId} size="small" style={layout.face} />}
              right={<Checkbox checked={!!value[userId]} disabled={disabled} aria-hidden />}
              touchContainerStyle={layout.row}
            />
          </Fragment>
        ))
      }
    </ChoiceField>
  );
});
CharacterPlayerPicker.displayName = 'CharacterPlayerPicker';

/**
 * Margin and padding of the row cancel out: its content stays in line with the column, while the
 * row itself reaches 8 further on both sides.
 */
const layout = StyleSheet.create({
  face: { marginRight: 12 },
  row: { marginHorizontal: -8, paddingHorizontal: 8, paddingVertical: 8 },
});
