/*
 * Gives tests a throwaway folder that comes with its own remover, and a guard that answers yes to
 * each question.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Guard } from './rules/guard';

export const makeFolder = () => {
  const path = mkdtempSync(join(tmpdir(), 'zund-'));
  // With `force` a folder that is already gone raises no error.
  return { path, remove: () => rmSync(path, { recursive: true, force: true }) };
};

/** Lets everybody do everything. */
export const OPEN: Guard = {
  readDocument: () => true,
  queryDocuments: () => true,
  writeDocument: () => true,
  readNode: () => true,
  writeNode: () => true,
};
