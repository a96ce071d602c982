/*
 * Draws two groups of the settings: one with help, tutorials and information, the other with
 * buttons to the community's pages. Rows either navigate to a screen of the app or, as LinkRow,
 * open an external link. LinkRow spreads its props first, so its own icon at the right and its
 * missing arrow win over what a caller passes. What depends on the platform or the build, such as
 * the store review, the site and the social pages, is left out where it is not available.
 */
import rollDice from '../../../common/assets/images/chat/roll-dice.png';
import discord from '../../../common/assets/images/socials/discord.png';
import reddit from '../../../common/assets/images/socials/reddit.png';
import twitter from '../../../common/assets/images/socials/twitter.png';
import { catchInternalError } from '../../core/errors';
import {
  openDiscordLink,
  openHotsiteLink,
  openRedditLink,
  openTermsLink,
  openTwitterLink,
} from '../../core/links';
import { useNavigation } from '../../core/navigation';
import { useTranslation } from '../../i18n';
import { storeReview } from '../../platform/storeReview';
import { Button, Icon, SettingsGroup, SettingsRow, View } from '../../ui/kit';
import type { SettingsRowProps } from '../../ui/kit/SettingsGroup';

/** Leaves the app. */
const LinkRow = (props: SettingsRowProps) => (
  <SettingsRow {...props} right={<Icon name="external-link-outline" size={18} />} rightArrow={false} />
);

/**
 * The review row is drawn if storeReview says it is available, which is asked anew on each render,
 * and a rejected request ends in catchInternalError. The site row needs openHotsiteLink to be set,
 * whereas the row for terms and privacy has no such condition. The void before the calls marks
 * promises that are deliberately not awaited.
 */
export function ResourcesGroup() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  return (
    <SettingsGroup title={t('client:settings.app.resources')}>
      <SettingsRow
        icon="sword"
        pack="MaterialCommunityIcons"
        title={t('client:settings.app.zundWarriors')}
        onPress={() => navigation.navigate('WARRIORS_LIST')}
      />
      <SettingsRow
        icon="school-outline"
        pack="Ionicons"
        title={t('client:welcome.ZundAcademy')}
        onPress={() => navigation.navigate('TUTORIALS_LIST')}
      />
      <SettingsRow
        image={rollDice}
        title={t('client:settings.app.diceSpecification')}
        onPress={() => navigation.navigate('DICE_SPECIFICATION')}
      />
      <SettingsRow
        icon="support"
        pack="FontAwesome"
        title={t('client:settings.app.contactUs')}
        onPress={() => navigation.navigate('CONTACT_US')}
      />
      <SettingsRow
        icon="gift-outline"
        title={t('client:settings.app.whatsNew')}
        onPress={() => navigation.navigate('WHATS_NEW')}
      />
      {storeReview.isAvailable() && (
        <SettingsRow
          icon="star-outline"
          title={t('client:settings.app.reviewApp')}
          rightArrow={false}
          onPress={() => void storeReview.ask().catch(catchInternalError('ReviewAppItem'))}
        />
      )}
      {!!openHotsiteLink && (
        <LinkRow
          icon="globe-outline"
          title={t('client:settings.app.visitOurSite')}
          onPress={() => void openHotsiteLink?.()}
        />
      )}
      <LinkRow
        icon="book-outline"
        title={t('client:settings.app.termsAndPrivacy')}
        onPress={() => void openTermsLink()}
      />
    </SettingsGroup>
  );
}

/**
 * Filtered once, when the module loads, by whether a link function exists. With openTwitterLink
 * undefined, for example, Discord and Reddit remain, in this order. The names serve as React keys
 * and as the accessibility labels of buttons that show just an image, so they have to be distinct
 * and readable.
 */
const SOCIALS = [
  { name: 'Discord', image: discord, open: openDiscordLink },
  { name: 'Twitter', image: twitter, open: openTwitterLink },
  { name: 'Reddit', image: reddit, open: openRedditLink },
].filter(({ open }) => open);

/** The community's pages, as far as the build names them. */
export function Socials() {
  // With no link left the whole group goes, title included, instead of standing empty.
  const { t } = useTranslation();
  if (SOCIALS.length === 0) return null;
  return (
    <SettingsGroup title={t('client:settings.app.ourSocials')}>
      <View row justify="space-evenly" pv={8}>
        {SOCIALS.map(({ name, image, open }) => (
          <Button
            key={name}
            accessibilityLabel={name}
            status="basic"
            iconImage={image}
            iconSize={16}
            onPress={() => void open?.()}
            style={{ width: 72 }}
          />
        ))}
      </View>
    </SettingsGroup>
  );
}
