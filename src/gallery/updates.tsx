/*
 * Shows the variants of the app's top line, and under them the three pages of the bundle updater
 * side by side in one list. The top line for a new version gets no props here: the button changes
 * the store instead, and the Provider makes that same store available to it. The updater pages
 * take fixed values and do not follow the button.
 */
import { useState } from 'react';
import { Provider } from 'react-redux';
import { StatusBarOffline, StatusBarPendingSync, StatusBarUpdating } from '../app/updates/StatusBarLoading';
import { StatusBarNewVersion } from '../app/updates/StatusBarNewVersion';
import { UpdaterDone, UpdaterProgress, UpdaterStarter } from '../app/updates/UpdaterPages';
import { addTrackedBundle, setLocalBundle, setRemoteBundle, store } from '../core/store';
import { Button, View } from '../ui/kit';
import { Page, Section } from './parts';

/**
 * Serves both as the remote bundle in the store and, with a percent added, as the progress shown.
 */
const BUNDLE = {
  _version: 3,
  title: 'Monsters',
  subtitle: 'Of the first book',
  docsCount: 42,
  size: 1_572_864,
};
const OUTDATED = { updates: ['monsters'], docsCount: 42, size: 1_572_864 };
const press = () => undefined;

/** The store forgets neither by itself. */
const offer = (isNew: boolean) => {
  store.dispatch(addTrackedBundle('monsters'));
  // Offering sets the remote bundle, and taking it back sets undefined. The local bundle is
  // cleared in both cases, so an offer always meets a device without one.
  store.dispatch(setRemoteBundle('monsters', isNew ? BUNDLE : undefined));
  store.dispatch(setLocalBundle('monsters', undefined));
};

/** What the app's top line says when it says more than that the device is offline, and the updater of bundles. */
export default function Updates() {
  const [isNew, setNew] = useState(false);
  const toggle = () => {
    // Both calls use the same negated value, which keeps the button's label in step with the
    // store: from false, the bundle is offered and the label changes to taking it back.
    offer(!isNew);
    setNew(!isNew);
  };
  // The updater pages are elements in an array, and the key of each is read back to key the View,
  // 260 high, around it.
  return (
    <Provider store={store}>
      <Page>
        <Section title="Top line" column>
          <StatusBarOffline />
          <StatusBarOffline havePendingWrites />
          <StatusBarUpdating />
          <StatusBarPendingSync />
          <StatusBarNewVersion />
          <Button appearance="outline" onPress={toggle}>
            {isNew ? 'Take the newer bundle back' : 'Offer a newer bundle'}
          </Button>
        </Section>
        <Section title="Updater" column>
          {[
            <UpdaterStarter key="start" outdatedBundles={OUTDATED} onUpdate={press} onEnd={press} />,
            <UpdaterProgress key="progress" progress={{ ...BUNDLE, percent: 40 }} />,
            <UpdaterDone key="done" onEnd={press} />,
          ].map(page => (
            <View key={page.key} style={{ height: 260 }}>
              {page}
            </View>
          ))}
        </Section>
      </Page>
    </Provider>
  );
}
