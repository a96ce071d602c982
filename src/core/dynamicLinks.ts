import buildConfig from './env';
import { SECOND } from './time';

// Short links are handed out under a host of their own, which answers each with the way to its long form.

export interface DynamicLink {
  url: string;
}

/** An app that a link opened shows nothing until the link is known. */
const RESOLVE_LIMIT = 3 * SECOND;

const isShortLink = (url: string) =>
  buildConfig.DEEP_LINK !== '' && url.startsWith(`https://${buildConfig.DEEP_LINK}/`);

/** Fails for what is no short link, and when its host does not answer in time. */
export const resolveDynamicLink = async (url: string): Promise<DynamicLink> => {
  if (!isShortLink(url)) throw new Error('not a short link');
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), RESOLVE_LIMIT);
  try {
    const answer = await fetch(url, { method: 'HEAD', signal: limit.signal });
    return { url: answer.url || url };
  } finally {
    clearTimeout(timer);
  }
};
