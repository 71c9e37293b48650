/*
 * Turns command line options and answers to questions into the targets and the mode of a release.
 * The platform comes first, because it decides which environments are offered. Then the project is
 * resolved to editions, and these are narrowed to the ones that have the wanted environment.
 * Unknown names throw an error before anything is returned.
 */
import { type Edition, editionOf } from '#editions/editions';
import { environmentsOf, envOptions, isDemo, isForStore, type Platform, type Target, targets } from './targets';

const modes = { run: 'run only', build: 'build only', upload: 'build + upload' };

/** `announce` notifies the shops again about installers that are already uploaded. */
export type Mode = keyof typeof modes | 'announce';

const modeNames = Object.keys(modes) as (keyof typeof modes)[];

export interface Choice {
  targets: readonly Target[];
  mode: Mode;
}

/** Options from the command line. */
export type Given = Partial<Record<'platform' | 'environment' | 'edition' | 'mode', string>>;

export type Ask = (message: string, choices: readonly string[]) => Promise<string>;

/** Asks for all options that are missing on the command line. */
export async function choose(given: Given, ask: Ask): Promise<Choice> {
  const platform = oneOf(
    Object.keys(envOptions) as Platform[],
    given.platform ?? (await ask('Select platform:', Object.keys(envOptions))),
  );
  const project = given.edition ?? (await ask('Select project:', ['all', ...Object.keys(targets)]));
  const wanted = given.environment ?? (await ask('Select environment:', envOptions[platform]));
  let editions = editionsNamed(project);
  // Asked only if the project was chosen by question and has several editions. An edition or
  // project from the command line is taken as it is.
  if (!given.edition && project !== 'all' && editions.length > 1) {
    const codes = editions.map(({ oemCode }) => oemCode.toLowerCase());
    const code = await ask('Select target:', ['all', ...codes]);
    if (code !== 'all') editions = [editionOf(code)];
  }
  // An environment is valid if at least one of the editions has it. Editions without it are
  // dropped below without a message, and at least one target remains.
  const known = new Set(editions.flatMap((edition) => environmentsOf(edition, platform)));
  const environment = oneOf([...known], wanted);
  const chosen = editions
    .filter((edition) => environmentsOf(edition, platform).includes(environment))
    .map((edition) => ({ edition, platform, environment }));

  let mode: Mode = 'build';
  // Store builds are never uploaded from here, so a mode from the command line is ignored for
  // them.
  if (isForStore(environment)) console.log(`MAS environment detected → mode set to 'build only'`);
  else if (!given.mode) mode = await askMode(ask);
  else mode = oneOf([...modeNames, ...(isDemo(environment) ? [] : ['announce' as const])], given.mode);
  if (mode === 'run' && chosen.length > 1) throw new Error('Only one edition can be run: choose one.');
  return { targets: chosen, mode };
}

/** Returns the edition with a code, the editions of a project, or all editions for "all". */
const editionsNamed = (name: string): readonly Edition[] =>
  name === 'all' ? Object.values(targets).flat() : (targets[name.toLowerCase()] ?? [editionOf(name)]);

async function askMode(ask: Ask): Promise<Mode> {
  const answer = await ask('Do you want to upload to S3?', Object.values(modes));
  // The answer is the label, such as "build + upload", and is translated back to its key "upload".
  // An unknown label falls back to the mode that uploads nothing.
  return modeNames.find((mode) => modes[mode] === answer) ?? 'build';
}

function oneOf<Name extends string>(choices: readonly Name[], name: string): Name {
  const found = choices.find((choice) => choice === name);
  if (!found) throw new Error(`There is no "${name}" here. Known: ${choices.join(', ')}`);
  return found;
}
