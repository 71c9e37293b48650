// Started by `npm start`. Runs setup and the program in one process, because each new process takes time to start.
import { makeReady } from './setup.mjs';

makeReady();
// Imported only now, because a fresh machine has no packages before.
const { bundledProgram } = await import('./bundle-program.mjs');
await import(await bundledProgram());
