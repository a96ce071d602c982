/*
 * Turns the list of releases into entries that can be shown, with texts looked up by version and
 * feature number. The order is that of the release list; nothing is sorted here.
 */
import { Fragment, type ReactNode } from 'react';
import type { ImageSourcePropType } from 'react-native';
import messages from '../../../common/assets/images/news/messages.png';
import welcome from '../../../common/assets/images/news/welcome.png';
import { RELEASES, type Release } from '../../app/news/releases';
import { type TextKey, useTranslation } from '../../i18n';
import { Icon, Text, useTheme } from '../../ui/kit';

export interface NewsEntry extends Pick<Release, 'version' | 'date'> {
  title: ReactNode;
  description: ReactNode;
  picture?: ImageSourcePropType;
  height?: number;
}

/**
 * Looked up by the picture name in a release, so a new name needs its import and an entry here.
 */
const PICTURES = { messages, welcome };

/** The news of each version in the app's language, the newest first. */
export const useNews = (): NewsEntry[] => {
  const { t } = useTranslation();
  const theme = useTheme();
  const shareIcon = <Icon name="share-outline" pack="Ionicons" size={16} fill={theme.textBasicColor} />;
  return RELEASES.map(({ version, date, features, picture }: Release) => {
    // Dots separate levels in a translation key, so those in the version are replaced: the title
    // of 2.10.1 is read from news:2-10-1.title.
    const read = (name: string) =>
      t(`news:${version.replaceAll('.', '-')}.${name}` as TextKey, { shareIcon });
    // Two features read feature1Title, feature1Desc, feature2Title and feature2Desc, so the count
    // must match the texts. Only the first has no space above it.
    return {
      version,
      date,
      title: read('title'),
      description: Array.from({ length: features }, (_, i) => (
        <Fragment key={`feature${i + 1}`}>
          <Text category="s1" mt={i ? 12 : 0}>
            {read(`feature${i + 1}Title`)}
          </Text>
          <Text category="p2">{read(`feature${i + 1}Desc`)}</Text>
        </Fragment>
      )),
      ...(picture && { picture: PICTURES[picture.name], height: picture.height }),
    };
  });
};
