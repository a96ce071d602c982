import { fileURLToPath } from 'node:url';
import { transformWithOxc } from 'vite';
import type { ViteUserConfig } from 'vitest/config';

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));

/** How tests read the sources: as the web build does. `scripts/run.mjs` makes the same choices. */
export const base = {
  plugins: [
    {
      // @expo/vector-icons ships JSX in .js files
      name: 'jsx-in-js',
      enforce: 'pre',
      async transform(code: string, id: string) {
        const file = id.split('?')[0] ?? id;
        if (!/node_modules\/(@expo|expo|react-native)[^]*\.js$/.test(file) || !/<[A-Za-z]/.test(code)) {
          return undefined;
        }
        return transformWithOxc(code, file, { lang: 'jsx' });
      },
    },
  ],
  define: { __DEV__: 'false', 'process.env.EXPO_OS': '"web"' },
  resolve: {
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^expo$/, replacement: 'expo-modules-core' },
      { find: /^fontfaceobserver$/, replacement: here('./fontFaceObserver.ts') },
      // The local databases: SQLite in Node's memory instead of a browser's worker.
      { find: './driver/engine', replacement: here('../src/data/local/driver/node') },
      // Node would pick the client's gRPC build; this one speaks the same protocol as the browser's.
      {
        find: /^@firebase\/firestore$/,
        replacement: here('../node_modules/@firebase/firestore/dist/index.esm.js'),
      },
    ],
    extensions: ['.web.tsx', '.web.ts', '.web.mjs', '.web.js', '.tsx', '.ts', '.mjs', '.jsx', '.js', '.json'],
    mainFields: ['module', 'main'],
  },
} satisfies ViteUserConfig;

export const inline = [
  /react-native/,
  /@react-navigation/,
  /node_modules\/(@expo|expo)/,
  /node_modules\/(@?firebase)\//,
];
