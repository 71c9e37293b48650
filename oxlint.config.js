import { defineConfig } from 'oxlint';

/** The folders of the web application in the order of their dependencies. Each may only import from those before it. */
export const rooms = [
  'core',
  'api',
  'document',
  'photos',
  'canvas',
  'projects',
  'previews',
  'shop/content',
  'shop/catalogue',
  'shop/payment',
  'account',
  'shop/cart',
  'editors/shared',
  'editors/pro',
  'editors/simple',
  'editors/instant',
  'editors/easy',
  'app',
];

/**
 * Returns the folders that an editor may not import from although they come before it: the other editors, the shop and
 * the account.
 */
const strangers = (room) =>
  room.startsWith('editors/')
    ? rooms.filter((other) => ![room, 'editors/shared'].includes(other) && /^(editors|shop|account)/.test(other))
    : [];

/** Forbids the files of `folder` to import what `groups` match. Patterns that start with "!" are exceptions. */
const forbid = (folder, groups) => ({
  files: [`${folder}/**`],
  rules: { 'no-restricted-imports': ['error', { patterns: [{ group: groups }] }] },
});

export default defineConfig({
  plugins: ['typescript', 'import'],
  categories: { correctness: 'error' },
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: false }],
    'typescript/consistent-type-imports': [
      'error',
      { fixStyle: 'inline-type-imports', disallowTypeAnnotations: false },
    ],
    'typescript/no-explicit-any': 'error',
  },
  overrides: [
    {
      // A session refers to the type of its editor, whose functions in turn take a session.
      files: ['project-session', 'editor-kind', 'panel-place', 'commands/command', 'commands/menu'].map(
        (file) => `web/editors/shared/${file}.ts`,
      ),
      rules: { 'import/no-cycle': ['error', { ignoreTypes: true }] },
    },
    ...rooms.map((room, index) => {
      const closed = [...new Set([...rooms.slice(index + 1), ...strangers(room)])];
      // The page and the local shop communicate only over HTTP. From the host, the page may import only the types of
      // the bridge.
      return forbid(`web/${room}`, [
        ...closed.map((other) => `#web/${other}/**`),
        '#local-shop/**',
        '#host/**',
        '!#host/bridge-contract',
      ]);
    }),
    forbid('local-shop', ['#web/**', '#host/**']),
    forbid('host', ['#web/**', '#local-shop/**']),
    forbid('editions', ['#web/**', '#host/**', '#local-shop/**']),
  ],
});
