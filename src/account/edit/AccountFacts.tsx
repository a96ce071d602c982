/*
 * Shows the username, the address with its state, and the pictures of the sign-in providers, all
 * read-only. The data has two sources that may arrive at different times: the Firebase user gives
 * address and providers, the private profile gives username and verification. Each row copes with
 * its source being absent.
 */
import { FacebookAuthProvider, GoogleAuthProvider, type User } from 'firebase/auth';
import type { ReactNode } from 'react';
import apple from '../../../common/assets/welcome/apple.png';
import type { UserPrivate } from '../../data/app';
import { useTranslation } from '../../i18n';
import { Icon, Image, ListItem, RowGroup, Text, useTheme, View } from '../../ui/kit';
import { APPLE } from '../auth/providers';

interface FactProps {
  title: string;
  children?: string;
  right?: ReactNode;
}

/**
 * Missing or empty text becomes a space, so that the row keeps its second line while the data is
 * on its way.
 */
const Fact = ({ title, children, right }: FactProps) => (
  <ListItem
    title={
      <Text category="c2" appearance="hint" style={{ letterSpacing: 0.3 }}>
        {title.toUpperCase()}
      </Text>
    }
    description={
      <Text category="p2" selectable>
        {children || ' '}
      </Text>
    }
    right={right}
  />
);

const ICONS: Readonly<Record<string, string>> = {
  [GoogleAuthProvider.PROVIDER_ID]: 'google',
  [FacebookAuthProvider.PROVIDER_ID]: 'facebook',
};
/**
 * Apple is added by hand because it is drawn from an image and has no entry among the icons.
 */
const PICTURED = new Set([...Object.keys(ICONS), APPLE]);

/** The ids of the providers that the user can sign in with, as far as there are pictures of them. */
const getPicturedProviders = ({ providerData }: Pick<User, 'providerData'>) =>
  providerData.map(({ providerId }) => providerId).filter(id => PICTURED.has(id));

/**
 * Expects an id out of `PICTURED`; the empty icon name merely satisfies the type of the lookup.
 * Both kinds of picture take the theme's text colour.
 */
function ProviderPicture({ id }: { id: string }) {
  const { textBasicColor } = useTheme();
  return (
    <View role="img" accessibilityLabel={id}>
      {id === APPLE ? (
        <Image source={apple} size={16} tintColor={textBasicColor} />
      ) : (
        <Icon name={ICONS[id] ?? ''} size={16} fill={textBasicColor} />
      )}
    </View>
  );
}

/**
 * The ids serve as keys, so each may occur only once.
 */
function AuthenticationProvider({ providers }: { providers: readonly string[] }) {
  const { t } = useTranslation();
  return (
    <Fact
      title={t('client:user.edit.authProviders')}
      right={
        <View row style={{ gap: 8 }}>
          {providers.map(id => (
            <ProviderPicture key={id} id={id} />
          ))}
        </View>
      }
    >
      {t('client:user.edit.servicesUsedToAuth')}
    </Fact>
  );
}

interface Props {
  fbUser: User | null;
  userPrivate?: UserPrivate;
}

/** What the user cannot change here. */
export function AccountFacts({ fbUser, userPrivate }: Props) {
  const { t } = useTranslation();
  // Verification is read from the profile, not from the Firebase user. Until the profile is there
  // no state is shown, since a missing value would else read as not verified.
  const isVerified = userPrivate?.protected?.confirmedEmail;
  // Someone with only a password has the provider id `password`, which has no picture: the list is
  // empty and the whole row is left out, as it is without a Firebase user.
  const providers = fbUser ? getPicturedProviders(fbUser) : [];
  return (
    <RowGroup>
      <Fact title={t('client:formLabels.username')}>{userPrivate?.usernameDisplay}</Fact>
      <Fact
        title={t('client:formLabels.email')}
        right={
          !!userPrivate && (
            <Text category="c2" status={isVerified ? 'success' : 'danger'}>
              {t(`client:user.edit.${isVerified ? 'emailVerified' : 'emailNotVerified'}`)}
            </Text>
          )
        }
      >
        {fbUser?.email ?? undefined}
      </Fact>
      {providers.length > 0 && <AuthenticationProvider providers={providers} />}
    </RowGroup>
  );
}
