import type { Page } from 'playwright-core';

/** What takes text: a button that leads there can have the same name, and so can a field of the screen that is left. */
export const getField = (page: Page, name: string) =>
  page.getByLabel(name, { exact: true }).and(page.locator(':is(input, textarea):not([inert] *)')).last();
