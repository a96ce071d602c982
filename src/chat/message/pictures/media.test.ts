/*
 * Checks how a message's media text becomes an address, and how toZoom limits scale and shift.
 */
import { expect, test, vi } from 'vitest';
import { checkBase64Image, getMessageMediaPath } from './media';
import { toZoom } from './zoom';

vi.mock('../../../core/cloud', () => ({
  getDownloadUrl: (path: string, token: string) => `${path}?${token}`,
}));

test('a picture is found by its folder, token and extension, or stands in the message', () => {
  expect(getMessageMediaPath('c1', 'm1', 'folder/token/jpg')).toBe('messages/folder/c1/m1.jpg?token');
  expect(getMessageMediaPath('c1', 'm1', 'data:image/png;base64,AA')).toBe('data:image/png;base64,AA');
  expect(getMessageMediaPath('c1', 'm1', undefined)).toBeUndefined();
  expect(checkBase64Image('data:text/html;base64,AA')).toBe(false);
});

test('an enlarged picture fills its frame', () => {
  const frame = { width: 100, height: 50 };
  // At scale 3 the picture stands out by (3 - 1) * 100 / 2 = 100 at each side and by (3 - 1) * 50
  // / 2 = 50 above and below, which is where 500 and -500 are held.
  expect(toZoom({ scale: 3, x: 500, y: -500 }, frame)).toEqual({ scale: 3, x: 100, y: -50 });
  expect(toZoom({ scale: 0.5, x: 9, y: 9 }, frame)).toEqual({ scale: 1, x: 0, y: 0 });
  expect(toZoom({ scale: 99, x: 0, y: 0 }, frame).scale).toBe(5);
});
