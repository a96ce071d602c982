import { Linking } from 'react-native';
import firebase from '../../core/cloud';
import { generateId } from '../../core/ids';
import { SECOND } from '../../core/time';
import { onAppStateChange } from '../../platform/appState';
import { opener } from '../../platform/opener';

/** The answer may come a little after the app is back in front. */
const PATIENCE = 3 * SECOND;

const readProof = (link: string, question: string) => {
  const [, asked, proof = ''] = /^zund:\/\/robot-check\/(\w+)\/([^/?#]+)$/.exec(link) ?? [];
  return asked === question ? decodeURIComponent(proof) : undefined;
};

/** Nothing when the user comes back without an answer. */
const waitForProof = (question: string) => {
  const ends: (() => void)[] = [];
  const answer = new Promise<string | undefined>(resolve => {
    const links = Linking.addEventListener('url', ({ url }) => {
      const proof = readProof(url, question);
      if (proof) resolve(proof);
    });
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stopWatching = onAppStateChange(state => {
      clearTimeout(timer);
      if (state === 'active') timer = setTimeout(resolve, PATIENCE, undefined);
    });
    ends.push(
      () => links.remove(),
      stopWatching,
      () => clearTimeout(timer),
    );
  });
  return answer.finally(() => {
    for (const end of ends) end();
  });
};

/**
 * The service sends codes only to who proves to be no robot, and the puzzle for that runs in a browser alone: a page of
 * the web app (`public/robot-check.html`) shows it there and leads back. A local server asks for nothing.
 */
export const proveNoRobot = async (): Promise<string | undefined> => {
  const { config, emulatorConfig } = firebase.auth();
  if (emulatorConfig) return 'app';
  const question = generateId();
  const answer = waitForProof(question);
  await opener.open(
    `https://${config.authDomain}/robot-check.html#${question}/${encodeURIComponent(config.apiKey)}`,
  );
  return answer;
};
