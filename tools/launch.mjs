// What `npm start` runs: one process for set-up and program, because each takes its time to begin.
import { makeReady } from './setup.mjs';

makeReady();
// Only now, as a fresh machine has no packages before.
const { bundledProgram } = await import('./bundle-program.mjs');
await import(await bundledProgram());
