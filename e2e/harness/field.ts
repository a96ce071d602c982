import type { Page } from 'playwright-core';

/** What takes text: a button that leads there can have the same name. */
export const getField = (page: Page, name: string) =>
  page.getByLabel(name, { exact: true }).and(page.locator('input, textarea')).last();
