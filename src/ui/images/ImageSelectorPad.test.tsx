/*
 * Checks that the phone's pad gives exactly one answer for each opening, whether a picture is
 * taken or a permission is refused. The platform modules are replaced by mocks that read their
 * permissions from `phone`.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { i18n } from '../../i18n';
import { DialogRoots } from '../modal/DialogRoots';

/**
 * `vi.mock` is moved above the imports, so the object its factories use has to be hoisted with it.
 */
const phone = vi.hoisted(() => ({ allowsPhotos: true, allowsCamera: true }));
vi.mock('../../platform/photoLibrary', () => ({
  photoLibrary: { hasPhotoLibraryPermission: async () => phone.allowsPhotos, getNewest: async () => [] },
}));
vi.mock('../../platform/picturePicker', () => ({
  picturePicker: {
    hasCameraPermission: async () => phone.allowsCamera,
    takePicture: async () => ({ uri: 'taken' }),
  },
}));

/** With its ending, as tests otherwise get what browsers do. */
const PHONE_PAD = './ImageSelectorPad.tsx';
let ImageSelectorPad: typeof import('./ImageSelectorPad').ImageSelectorPad;
beforeAll(async () => {
  await i18n.init({ lng: 'en' });
  ({ ImageSelectorPad } = await import(PHONE_PAD));
});

test.each([
  ['all is allowed', {}, { image: { uri: 'taken' }, from: 'CAMERAL_ROLL' }, undefined],
  ['the camera is refused', { allowsCamera: false }, {}, 'Enable Camera Access'],
  ['the photos are refused', { allowsPhotos: false }, {}, 'Enable Photo Access'],
])('a picture is taken, or the settings are offered: %s', async (_, refused, selection, prompt) => {
  // Both permissions are reset first, so that a refusal does not reach the next case. The object
  // is changed in place, since the mocks read this very one.
  Object.assign(phone, { allowsPhotos: true, allowsCamera: true }, refused);
  const told = vi.fn();
  const draw = (visible: boolean) => (
    <>
      <ImageSelectorPad visible={visible} onImageSelected={told} />
      <DialogRoots />
    </>
  );
  const { rerender } = render(draw(true));
  // `getNewest` gives no photos, so the button comes from the empty state, not from a camera tile.
  // With the photos refused the pad does not open, and there is nothing to click.
  if (phone.allowsPhotos) fireEvent.click(await screen.findByRole('button', { name: 'TAKE A PICTURE' }));
  await waitFor(() => expect(told.mock.calls).toEqual([[selection]]));
  rerender(draw(false));
  if (prompt) await screen.findByText(prompt);
});
