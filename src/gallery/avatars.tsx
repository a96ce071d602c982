import { Provider } from 'react-redux';
import logo from '../../common/assets/icons/icon.png';
import { CHAR_COLORS, ZUND_BOT_USER_ID } from '../core/constants';
import { store } from '../core/store';
import type { User } from '../data/app';
import { getNpcCharacterCode } from '../messaging/senders/codes';
import {
  Avatar,
  AvatarCampaign,
  type AvatarSize,
  Character,
  GM,
  getAvatarComponentByType,
  NPC,
  Roll,
  User as UserAvatar,
} from '../ui/avatar';
import { OnlineMark } from '../ui/avatar/badges';
import { BadgeCounter, ListItem, Text, View } from '../ui/kit';
import { Page, Section } from './parts';

const SIZES: AvatarSize[] = ['tiny', 'small', 'medium', 'large', 'huge'];
const NPCS = ['Old Marga', 'Brother Aldous of the Hill', 'Wolf', 'The Ferryman', '🐉 Karn'];
const Campaign = getAvatarComponentByType('CAMPAIGN');
const PLAYERS = { u1: true };

const user = (name: string, more?: Partial<User>): User => ({ key: name, name, ...more });
const mira = user('Mira Valen');

export default function Avatars() {
  return (
    <Provider store={store}>
      <Page>
        <Section title="Sizes">
          {SIZES.map(size => (
            <UserAvatar key={size} user={mira} size={size} />
          ))}
          {SIZES.map(size => (
            <Character
              key={size}
              size={size}
              character={{ name: 'Tharok the Grey', color: 7, players: PLAYERS }}
            />
          ))}
        </Section>
        <Section title="Voices">
          {SIZES.map(size => (
            <GM key={size} size={size} />
          ))}
          {SIZES.map(size => (
            <NPC key={size} size={size} name={getNpcCharacterCode('Old Marga')} displayIcon />
          ))}
          {SIZES.map(size => (
            <Roll key={size} size={size} />
          ))}
        </Section>
        <Section title="Colours of characters and names">
          {CHAR_COLORS.map((color, index) => (
            <Character key={color} character={{ name: 'Elin Storm', color: index }} isFavorite={index < 2} />
          ))}
          {NPCS.map(name => (
            <NPC key={name} name={getNpcCharacterCode(name)} />
          ))}
        </Section>
        <Section title="Users: online, banned, deleted, the app itself, unknown">
          {SIZES.map(size => (
            <UserAvatar key={size} user={mira} size={size} badge={<OnlineMark size={size} />} />
          ))}
          {SIZES.map(size => (
            <UserAvatar key={size} user={user('Ben Ode', { protected: { banned: true } })} size={size} />
          ))}
          {SIZES.map(size => (
            <UserAvatar key={size} user={user('Cleo', { deleted: true })} size={size} />
          ))}
          <UserAvatar user={user('Zund', { key: ZUND_BOT_USER_ID })} size="large" />
          <UserAvatar size="large" />
        </Section>
        <Section title="Pictures: there, broken, under initials; campaigns">
          <Avatar circle size="large" source={logo} title="Zund" />
          <UserAvatar size="large" user={user('Dora Finch', { avatarUrl: '/no-such-picture.png' })} />
          <Character
            size="large"
            initialsOverAvatar
            character={{ name: 'Nim Ash', color: 3, avatarUrl: '/favicon.ico' }}
          />
          <AvatarCampaign
            size="large"
            campaign={{ name: 'The Sunken Crown' }}
            badgeTop={<BadgeCounter counter={3} />}
          />
          {Campaign && (
            <Campaign
              size="large"
              source={logo}
              title="Karn"
              badge={<BadgeCounter counter={120} max={99} />}
            />
          )}
        </Section>
        <Section title="In a list" column>
          <View>
            {[
              mira,
              user('Ben Ode', { protected: { banned: true } }),
              user('Übermäßig Langer Spielername-Schmidt'),
            ].map(one => (
              <ListItem
                key={one.key}
                title={one.name}
                description="Player"
                left={<UserAvatar user={one} style={{ marginRight: 12 }} />}
                onPress={() => undefined}
              />
            ))}
          </View>
          <Text category="c1" appearance="hint">
            With a press of its own:
          </Text>
          <UserAvatar user={mira} size="large" onPress={() => undefined} />
        </Section>
      </Page>
    </Provider>
  );
}
