import { defineConfig } from 'oxlint';

/** The rooms of the web application, from the ground up: each imports only from those before it. */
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

/** Rooms that know nothing of each other's screens, although one stands before the other. */
const strangers = (room) =>
  room.startsWith('editors/')
    ? rooms.filter((other) => ![room, 'editors/shared'].includes(other) && /^(editors|shop|account)/.test(other))
    : [];

/** Keeps the files of `folder` from importing what `groups` match; "!" takes out again. */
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
      // A session knows what its editor does of its own, and all of that is told to do it in a session.
      files: ['project-session', 'editor-kind', 'panel-place', 'commands/command', 'commands/menu'].map(
        (file) => `web/editors/shared/${file}.ts`,
      ),
      rules: { 'import/no-cycle': ['error', { ignoreTypes: true }] },
    },
    ...rooms.map((room, index) => {
      const closed = [...new Set([...rooms.slice(index + 1), ...strangers(room)])];
      // The page and the local shop meet only on the wire; of the host the page knows the bridge's types alone.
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
