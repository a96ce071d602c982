import { useEffect, useRef } from 'react';
import { useUserId } from '../core/store';
import { i18n } from '.';
import { setLocale, useLocale } from './locale';

interface Seen {
  userId?: string;
  locale?: string | null;
  recordLocale?: string;
}

/**
 * Lets the language follow the user from device to device. `recordLocale` is the language in the user's private record,
 * absent until that has arrived; a record without one is never filled here.
 *
 * Where both sides are new and differ, this device wins. Each side following the other would swap them for ever.
 */
export const useUserLanguage = (
  recordLocale: string | undefined,
  writeRecordLocale: (userId: string, locale: string) => Promise<unknown>,
) => {
  const userId = useUserId();
  const [locale] = useLocale();
  const seen = useRef<Seen>({});

  useEffect(() => {
    const isOther = userId !== seen.current.userId;
    const isNewHere = isOther || locale !== seen.current.locale;
    const isNewThere = isOther || recordLocale !== seen.current.recordLocale;
    // A choice made before the record arrives is still new then.
    const settled = isOther || recordLocale ? locale : seen.current.locale;
    seen.current = { userId, locale: settled, recordLocale };
    if (!userId || !recordLocale || locale === recordLocale) return;
    if (locale && isNewHere) {
      // A refused write leaves the record as it was, until the language changes again.
      writeRecordLocale(userId, locale).catch(() => undefined);
    } else if (isNewThere) {
      // Not a choice of this device's: the record may change again before this hook hears of it.
      seen.current.locale = recordLocale;
      setLocale(recordLocale);
      void i18n.changeLanguage(recordLocale);
    }
    // oxlint-disable-next-line react/exhaustive-deps -- only what is new is written, whoever writes it
  }, [userId, locale, recordLocale]);
};
