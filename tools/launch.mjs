// Started by `npm start`. Runs setup and the program in one process, because each new process takes time to start.
import { makeReady } from './setup.mjs';

await makeReady();
try {
  // Imported only now, because a fresh machine has no packages before.
  const { bundledProgram } = await import('./bundle-program.mjs');
  await import(await bundledProgram());
} catch (error) {
  if (!['EACCES', 'EPERM', 'EROFS'].includes(error.code)) throw error;
  console.error(`The program needs a folder that you can write to: ${error.path}`);
  process.exit(1);
}
