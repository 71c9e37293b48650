/*
 * Starts the web app: it prepares the document, restores the session, requests the large picture
 * and then loads the program. Code and stylesheet must both have arrived before the program
 * starts.
 */
import { restoreSession } from '#web/app/desktop/restore-session';
import { requestFirstPicture } from '#web/app/first-page';
import { prepareDocument } from '#web/app/prepare-document';
import { reloadOnce } from '#web/app/reload-once';
import { refuseStrayFiles } from '#web/app/stray-files';
import { firstRoute } from '#web/core/edition/globals';
import { loadStyle } from '#web/core/load-once';
import { withTimeout } from '#web/core/with-timeout';

/** Shows the page's large picture before the program, which takes longer but never waits long for the picture. */
async function start(): Promise<void> {
  prepareDocument();
  refuseStrayFiles();
  const styles = loadStyle('styles.css');
  await restoreSession();
  const picture = requestFirstPicture();
  await withTimeout(100, picture);
  const program = Promise.all([import('#web/app/start-program'), styles]);
  // Attached before the next wait, so that a failed import or stylesheet triggers the reload even
  // while the picture is still being decoded.
  program.catch(() => reloadOnce(firstRoute));
  await withTimeout(
    150,
    picture.then((image) => image?.decode()).catch(() => undefined),
  );
  const [{ startProgram }] = await program;
  await startProgram();
}

void start();
