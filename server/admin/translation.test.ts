/*
 * Follows a translation from a folder of JSON files to the people who may try it. The admin
 * command and the operations work on the same data folder, so the test sees what a translator gets
 * after the host has offered texts.
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { openTestPeople } from '../operations/testPeople';
import { runAdmin } from './run';

const people = openTestPeople();
afterAll(() => people.close());
const { folder, run } = people;
const admin = async (...args: string[]) => (await runAdmin([...args, '--data', folder])).join('\n');

test('texts that the host offers reach translators alone', async () => {
  await people.join('anna', 'ben');
  await admin('translator', 'anna');
  const texts = join(folder, 'texts');
  mkdirSync(texts);
  // The folder exists but holds no catalog yet, and that alone must be refused.
  await expect(admin('translation', 'de', 'Deutsch', texts)).rejects.toThrow('no texts');
  writeFileSync(
    join(texts, 'shared.json'),
    JSON.stringify({ common: { ok: 'Gut', cancel: '', unknown: 'x' } }),
  );
  expect(await admin('translation', 'de', 'Deutsch', texts)).toContain('Deutsch now; 0%');

  expect(await run('anna', 'TRANSLATION_GET_ALL')).toEqual([
    { languageId: 'de', language: { name: 'Deutsch' }, translationProgress: 0 },
  ]);
  // The empty text for cancel is gone from the download, while a key that English may not know is
  // kept.
  expect(await run('anna', 'TRANSLATION_DOWNLOAD', { languageId: 'de' })).toEqual({
    shared: { common: { ok: 'Gut', unknown: 'x' } },
  });
  await expect(run('anna', 'TRANSLATION_DOWNLOAD', { languageId: 'it' })).rejects.toThrow('zund/notFound');
  await expect(run('ben', 'TRANSLATION_GET_ALL')).rejects.toThrow('zund/notAllowed');
});
