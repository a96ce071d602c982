import type { LocalSettings } from '../../src/core/cloud/localSettings';
import type { Ports } from '../options';
import type { SettingsStore } from '../store/settings';
import { allowOrigin, type Handler, sendJson } from './http';

/** What the app reads before it makes its cloud client. `ports` are known once the server listens. */
export const createSettingsHandler =
  (settings: SettingsStore, ports: Ports): Handler =>
  (request, response) => {
    // A development build comes from the bundler's port.
    if (allowOrigin(request, response)) return;
    const { documents, accounts, functions, realtime, files } = ports;
    const document: LocalSettings = {
      projectId: settings.projectId,
      ports: { documents, accounts, functions, realtime, files },
      remoteConfig: settings.remoteValues(),
    };
    sendJson(response, 200, document);
  };
