/** The phones' engine has none of these: what the app draws there must do without them. */
for (const name of ['DisplayNames', 'ListFormat', 'RelativeTimeFormat', 'Segmenter']) {
  delete (Intl as unknown as Record<string, unknown>)[name];
}
