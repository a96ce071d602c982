/** How our TypeScript becomes a program for Node. The same choices as in vitest.config.mts: what runs is what the tests saw. */
export const NODE_BUNDLE = {
  bundle: true,
  write: false,
  platform: 'node',
  format: 'esm',
  logLevel: 'silent',
  resolveExtensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
  mainFields: ['module', 'main'],
  alias: {
    'react-native': 'react-native-web',
    '@firebase/firestore': './node_modules/@firebase/firestore/dist/index.esm.js',
    // The name above would swallow it.
    '@firebase/firestore/lite': './node_modules/@firebase/firestore/dist/lite/index.browser.esm.js',
  },
  define: { __DEV__: 'false', 'process.env.EXPO_OS': '"web"' },
  banner: {
    js: "import { createRequire as requireFrom } from 'node:module'; const require = requireFrom(import.meta.url);",
  },
};
