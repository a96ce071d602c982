import { lazy, Suspense } from 'react';
import { i18n } from '../i18n';
import { loadSharedCode } from '../platform/sharedCode';

const loadGallery = async () => {
  await Promise.all([i18n.init(), loadSharedCode()]);
  return import('./Gallery');
};

// The value is written into the code at the build, where the bundler then finds no way to the gallery.
const Gallery = process.env.EXPO_PUBLIC_ENV === 'prod' ? undefined : lazy(loadGallery);

/** The developers' gallery in place of the app, when a development build is opened at its address. */
export const getGallery = () => {
  const isAsked = globalThis.location?.pathname?.startsWith('/gallery');
  if (!Gallery || !isAsked) return undefined;
  return () => (
    <Suspense>
      <Gallery />
    </Suspense>
  );
};
