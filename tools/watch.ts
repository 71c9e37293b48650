import { buildApplication } from '@angular/build';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Dialog, Page } from 'playwright';
import { fingerprint, noteWatched, touchSources, watchedFolder } from './build';
import { writeIcons } from './icons';
import { writeTexts } from './texts';

type Parameter<Index extends 0 | 1> = Parameters<typeof buildApplication>[Index];

const root = fileURLToPath(new URL('..', import.meta.url));

/**
 * Builds the page as it is quickest, and again after each change of its sources, which `shown` then shows at the address
 * where it is. Settles when there is a first build.
 */
export function watchPage(shown: () => Page | undefined): Promise<void> {
  console.log('Building the web application, and again after each change …');
  noteWatched({ pid: process.pid, begun: 0, isSound: false });
  return new Promise((resolve, reject) => {
    let known: string | undefined;
    const built = ({ isSound, begun, sources }: Built): void => {
      if (!isSound || sources === known) return;
      // The second build takes far longer than those after it: it is over before somebody waits for it. It also brings
      // what changed during the first one, when nobody watched yet.
      if (!known) touchSources(begun);
      known = sources;
      resolve();
      void reload(shown());
    };
    buildAnew(built).catch(reject);
  });
}

async function reload(page?: Page): Promise<void> {
  // A page with unsaved work would ask.
  const leave = (question: Dialog): void => void question.accept();
  page?.on('dialog', leave);
  await page?.reload().catch(() => {});
  page?.off('dialog', leave);
}

interface Built {
  readonly isSound: boolean;
  readonly begun: number;
  /** The sources as they were when the build began: what changes meanwhile comes with the next one. */
  readonly sources: string;
}

async function buildAnew(built: (built: Built) => void): Promise<void> {
  let begun = 0;
  let sources = '';
  const begin = (): void => {
    if (begun) return;
    writeIcons(root);
    writeTexts(root);
    begun = Date.now();
    sources = fingerprint();
  };
  const plugin = { name: 'begin', setup: (build: { onStart(run: () => void): void }) => build.onStart(begin) };
  for await (const { success } of buildApplication(pageOptions(), context, { codePlugins: [plugin] })) {
    // Without a beginning, something changed that is only copied.
    if (begun) noteWatched({ pid: process.pid, begun, isSound: success });
    built({ isSound: success, begun, sources: begun ? sources : fingerprint() });
    begun = 0;
  }
}

function pageOptions(): Parameter<0> {
  const { projects } = JSON.parse(readFileSync(join(root, 'angular.json'), 'utf8')) as {
    projects: { web: { architect: { build: { options: Parameter<0> } } } };
  };
  return {
    ...projects.web.architect.build.options,
    outputPath: { base: watchedFolder, browser: '' },
    optimization: false,
    progress: false,
    watch: true,
  };
}

/** What the builder asks of the command line that usually runs it. */
const context = {
  workspaceRoot: root,
  target: { project: 'web', target: 'build' },
  logger: { info: () => {}, warn: console.warn, error: console.error },
  getProjectMetadata: async () => ({ root: '', sourceRoot: 'web' }),
  addTeardown: () => {},
} as unknown as Parameter<1>;
