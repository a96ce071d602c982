import { useTranslation } from '../../i18n';
import type { GuideCategory } from './keys';
import { getTutorialByKey } from './registry';

export const useTutorialByKey = (key: string) => {
  useTranslation(); // a guide holds the texts of the language in which it was built
  return getTutorialByKey(key);
};

const CATEGORIES = {
  STARTER: { title: 'guides:categories.starter', status: 'warning' },
  CAMPAIGN: { title: 'guides:categories.campaign', status: 'primary' },
} as const;

/** Nothing for a category without guides. */
export const useTutorialCategory = (category: GuideCategory) => {
  const { t } = useTranslation();
  if (category !== 'STARTER' && category !== 'CAMPAIGN') return undefined;
  const { title, status } = CATEGORIES[category];
  return { title: t(title), status };
};
