const { createHash } = require('node:crypto');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm');

// What packages bring that the app never uses: an engine for patterns in queries, animated lists, a drawer's own menu, and
// seals for ciphers. All of it would come with the first page.
const UNUSED = new Set([
  're2js',
  './components/AnimatedFlatList',
  './components/AnimatedSectionList',
  './DrawerContent.js',
  './_polyval.js',
]);
const REPLACED = {
  '../InteractionManager': join(__dirname, 'src/platform/interactions'),
  color: join(__dirname, 'src/platform/colors'),
};
config.resolver.resolveRequest = (context, name, platform) => {
  if (UNUSED.has(name)) return { type: 'empty' };
  const isReplaced = platform === 'web' && Object.hasOwn(REPLACED, name);
  return context.resolveRequest(context, isReplaced ? REPLACED[name] : name, platform);
};

// Build values are written into the code, so a cached module belongs to the values that it was built with.
const values = Object.keys(process.env)
  .filter(name => name.startsWith('EXPO_PUBLIC_'))
  .sort()
  .map(name => `${name}=${process.env[name]}`);
config.cacheVersion = createHash('sha256').update(values.join('\n')).digest('hex');

// A developer's page or phone asks the bundler for its settings; the local server beside it answers.
const server = process.env.ZUND_SERVER || 'http://localhost:8100';
const SERVER_PAGES = new Set(['/outbox', '/terms']);
const { enhanceMiddleware } = config.server;
config.server.enhanceMiddleware = (metro, ...rest) => {
  const next = enhanceMiddleware ? enhanceMiddleware(metro, ...rest) : metro;
  return (request, response, ...others) => {
    if (SERVER_PAGES.has(request.url)) {
      // Led there, not handed on: the server tells by the caller who may open its outbox.
      const { hostname } = new URL(`http://${request.headers.host}`);
      return response
        .writeHead(302, { Location: `//${hostname}:${new URL(server).port}${request.url}` })
        .end();
    }
    if (request.url !== '/settings.json') return next(request, response, ...others);
    return fetch(server + request.url)
      .then(async answer => {
        response.writeHead(answer.status, { 'Content-Type': 'application/json' }).end(await answer.text());
      })
      .catch(() => response.writeHead(503).end());
  };
};

module.exports = config;
