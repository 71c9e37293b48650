import { restoreSession } from '#web/app/desktop/restore-session';
import { showFirstPicture } from '#web/app/first-page';
import { prepareDocument } from '#web/app/prepare-document';
import { reloadOnce } from '#web/app/reload-once';
import { firstRoute } from '#web/core/edition/globals';

/** How long the program leaves the window to the first picture before it starts its own work. */
const patienceMs = 250;

prepareDocument();
const program = import('#web/app/start-program');
program.catch(() => reloadOnce(firstRoute));
void restoreSession()
  .then(() => Promise.race([showFirstPicture(), new Promise((resolve) => setTimeout(resolve, patienceMs))]))
  .then(async () => (await program).startProgram());
