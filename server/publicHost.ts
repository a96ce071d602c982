import { isIPv6 } from 'node:net';
import { networkInterfaces } from 'node:os';

/** How others find a server that listens on `host`: in what they are sent, "localhost" would be their own machine. */
export const getPublicHost = (host: string, interfaces = networkInterfaces) => {
  if (!/^(0\.0\.0\.0|::)$/.test(host)) return isIPv6(host) ? `[${host}]` : host;
  const outside = Object.values(interfaces()).flatMap(addresses => addresses ?? []);
  return outside.find(({ internal, family }) => !internal && family === 'IPv4')?.address ?? 'localhost';
};
