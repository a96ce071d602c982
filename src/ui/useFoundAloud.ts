import { useEffect } from 'react';
import { useTranslation } from '../i18n';
import { say } from '../platform/say';

/** Who types on is not interrupted. */
const PAUSE_MS = 700;

/** Tells those who listen how many rows a search has left, if they have `sought`; `count` is empty while it runs. */
export const useFoundAloud = (
  sought: string | boolean | undefined,
  count: number | undefined,
  hasMore = false,
) => {
  const { t } = useTranslation();
  useEffect(() => {
    if (!sought || count === undefined) return undefined;
    const text = count
      ? t('client:template.listSelector.found', { count: hasMore ? `${count}+` : count })
      : t('client:template.listSelector.notFoundTitle');
    const timer = setTimeout(() => say(text), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [sought, count, hasMore, t]);
};
