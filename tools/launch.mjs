// What `npm start` runs: one process for set-up and program, because each takes its time to begin.
import { makeReady } from './setup.mjs';

makeReady();
// Only now, as a fresh machine has no packages before: this one lets Node run the sources.
await import('tsx');
await import('./start.ts');
