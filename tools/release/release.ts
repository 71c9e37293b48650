/*
 * Runs the release command: it prints the help, raises the build number, or turns options and
 * answers into plans and carries them out. `choose` settles targets and mode, `planOf` makes a
 * plan for each target, and `carryOut` packages and announces them in turn. What is missing is
 * gathered before the folder is prepared, and a dry run ends there.
 */
import { confirm, select } from '@inquirer/prompts';
import electron from 'electron/package.json';
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { currentBuild, prebuild } from './build-number';
import { type Ask, choose, type Given } from './choices';
import { prepareHostFolder } from './host-folder';
import { describePlan, planOf } from './plan';
import { carryOut, obstacles } from './run';
import { Settings } from './settings';

const root = fileURLToPath(new URL('../..', import.meta.url));
/** The folder that is packaged. Certificates and App Store profiles have to be put here by hand. */
const folder = join(root, 'release');
const description = join(root, 'package.json');

const help = `npm run release                 asks for each answer that is missing on the command line
npm run release -- prebuild     raises the build number

  --platform     mac or win
  --environment  stage, live or mas (the Mac App Store)
  --edition      the code of an edition, the name of a project, or all
  --mode         build, upload, run or announce
  --dry-run      only prints the steps and what is missing
  --settings     a file with settings, each as NAME=value`;

const ask: Ask = (message, choices) => {
  // Without a terminal nobody could answer, so the release ends with the question and its allowed
  // answers instead of waiting.
  if (!process.stdin.isTTY) throw new Error(`${message} Say it with the command: ${choices.join(', ')}`);
  return select({ message, choices, pageSize: choices.length });
};

try {
  const { values, positionals } = parseArgs({
    allowPositionals: true,
    options: {
      platform: { type: 'string' },
      environment: { type: 'string' },
      edition: { type: 'string' },
      mode: { type: 'string' },
      'dry-run': { type: 'boolean' },
      settings: { type: 'string' },
      help: { type: 'boolean' },
    },
  });
  if (values.help) console.log(help);
  else if (positionals[0] === 'prebuild')
    await prebuild(description, (message) => confirm({ message, default: false }));
  else await release(values);
} catch (error) {
  const { message, cause } = error as Error;
  // `carryOut` keeps the tool's own error in `cause`, so the reason is printed next to the edition
  // that failed.
  console.error(`❌ ${message}`, cause ?? '');
  // Setting the code instead of calling `process.exit` lets output that is still pending be
  // written.
  process.exitCode = 1;
}

async function release(options: Given & { 'dry-run'?: boolean; settings?: string }): Promise<void> {
  // Has to come before `process.env` is read for the settings. Variables that are already set win
  // over those in the file.
  if (options.settings) process.loadEnvFile(options.settings);
  const { targets, mode } = await choose(options, ask);
  const settings = new Settings(process.env);
  const numbers = { ...currentBuild(description), runtime: electron.version };
  const plans = targets.map((target) => planOf(target, mode, numbers, settings));
  // Needs the finished plans: `settings.missing()` lists just the settings that were asked for in
  // vain while `planOf` ran.
  const missing = [...settings.missing(), ...obstacles(plans, folder)];
  if (options['dry-run']) return console.log([...plans.map(describePlan), ...missing].join('\n'));
  if (missing.length) throw new Error(`Nothing was started.\n${missing.join('\n')}`);

  if (mode !== 'announce') await prepareHostFolder(folder, `${numbers.version}-${numbers.buildVersion}`);
  const unannounced = await carryOut(plans, folder, ({ args, environment }) =>
    run('electron-builder/cli.js', args, environment),
  );
  // Starts the program from the files that `carryOut` left in the folder, which is why this mode
  // takes one edition only.
  if (mode === 'run') await run('electron/cli.js', ['.']);
  // Packaging has succeeded by now, so this is a message and not an error, and the exit code stays
  // 0.
  if (unannounced.length) console.error(`Not announced: ${unannounced.join(', ')}. "--mode announce" tries again.`);
}

/** Runs a program from `node_modules` in the packaged folder, attached to this terminal. */
function run(program: string, args: readonly string[], environment: Readonly<Record<string, string>> = {}) {
  // Uses the Node that runs this script, and no shell, so arguments with spaces or parentheses
  // arrive unchanged.
  const child = spawn(process.execPath, [join(root, 'node_modules', program), ...args], {
    cwd: folder,
    env: { ...process.env, ...environment },
    stdio: 'inherit',
  });
  return new Promise<void>((resolve, reject) => {
    child.once('error', reject);
    child.once('exit', (code, signal) => {
      // A program that was ended by a signal has the code null, so the signal is named instead, as
      // in `ended with SIGINT.`
      if (code === 0) resolve();
      else reject(new Error(`${program} ended with ${code ?? signal}.`));
    });
  });
}
