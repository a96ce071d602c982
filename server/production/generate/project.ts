import { FILE_FOLDERS, FOREVER, NAMED_BY_CONTENT } from '../../protocols/page';
import { createDocumentRules } from './documentRules';
import { createFileRules } from './fileRules';
import { createNodeRules } from './nodeRules';

/** The version of Node that the functions run on. */
export const RUNTIME = 22;

const header = (key: string, value: string) => ({ key, value });

const FOLDERS = [...new Set(FILE_FOLDERS.map(folder => folder.split('/')[1]))];

/** The web app is served as by our own server (`protocols/page.ts`). */
const HOSTING = {
  public: 'web',
  headers: [
    {
      source: '**',
      headers: [header('X-Content-Type-Options', 'nosniff'), header('Cache-Control', 'no-cache')],
    },
    ...NAMED_BY_CONTENT.map(folder => ({
      source: `${folder}**`,
      headers: [header('Cache-Control', FOREVER)],
    })),
  ],
  // A file that is gone must not be answered by the page: browsers would keep it for ever under the file's name.
  rewrites: [
    { source: '/terms', destination: '/terms.html' },
    ...['', '/**'].map(below => ({
      source: `/!(${FOLDERS.join('|')})${below}`,
      destination: '/index.html',
    })),
  ],
};

/** The project's configuration by file name, as the cloud's own tools read it; the indexes and the functions lie beside. */
export const createProjectFiles = (projectId: string): Record<string, string> => ({
  'firebase.json': JSON.stringify(
    {
      firestore: { rules: 'firestore.rules', indexes: 'firestore.indexes.json' },
      database: { rules: 'database.rules.json' },
      storage: { rules: 'storage.rules' },
      functions: [
        { source: 'functions', codebase: 'default', runtime: `nodejs${RUNTIME}`, ignore: ['node_modules'] },
      ],
      hosting: HOSTING,
    },
    null,
    2,
  ),
  '.firebaserc': JSON.stringify({ projects: { default: projectId } }, null, 2),
  'firestore.rules': createDocumentRules(),
  'database.rules.json': createNodeRules(),
  'storage.rules': createFileRules(),
});
