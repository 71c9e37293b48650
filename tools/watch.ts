import { buildApplication } from '@angular/build';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Dialog, Page } from 'playwright';
import { fingerprint, writeWatchedState, touchSources, watchedFolder } from './build';
import { writeIcons } from './icons';
import { writeTexts } from './texts';

type Parameter<Index extends 0 | 1> = Parameters<typeof buildApplication>[Index];

const root = fileURLToPath(new URL('..', import.meta.url));

/**
 * Builds the page without optimization, rebuilds it after each change and reloads the page that `shown` returns.
 * Resolves after the first successful build.
 */
export function watchPage(shown: () => Page | undefined): Promise<void> {
  console.log('Building the web application, and again after each change in web/ or editions/ …');
  console.log('Changes in host/ and local-shop/ need a new start.');
  writeWatchedState({ pid: process.pid, begun: 0, isSound: false });
  return new Promise((resolve, reject) => {
    let known: string | undefined;
    const built = ({ isSound, begun, sources }: Built): void => {
      if (!isSound || sources === known) return;
      // The second build takes far longer than later ones, so it starts right away. It also includes changes made
      // during the first build, when the sources weren't watched yet.
      if (!known) touchSources(begun);
      known = sources;
      console.log(`The page is built (${new Date().toLocaleTimeString()}).`);
      resolve();
      void reload(shown());
    };
    buildAnew(built).catch(reject);
  });
}

async function reload(page?: Page): Promise<void> {
  // Accepts the question that a page with unsaved changes asks.
  const leave = (question: Dialog): void => void question.accept();
  page?.on('dialog', leave);
  await page?.reload().catch(() => {});
  page?.off('dialog', leave);
}

interface Built {
  readonly isSound: boolean;
  readonly begun: number;
  /** Fingerprint of the sources when the build began. Later changes belong to the next build. */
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
    // `begun` is 0 if only files have changed that are copied and not compiled.
    if (begun) writeWatchedState({ pid: process.pid, begun, isSound: success });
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

/** The parts of the command-line context that Angular's builder uses. */
const context = {
  workspaceRoot: root,
  target: { project: 'web', target: 'build' },
  logger: { info: () => {}, warn: console.warn, error: console.error },
  getProjectMetadata: async () => ({ root: '', sourceRoot: 'web' }),
  addTeardown: () => {},
} as unknown as Parameter<1>;
