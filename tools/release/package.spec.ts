/*
 * Packs one edition with the real packaging tool and inspects the outcome: the files in the
 * archive, the fuses of the runtime, the imports of the preload script and the start of the host.
 * The slow part runs once in beforeAll, inside a temporary folder, and the tests share its folder
 * and archive. The last test unpacks the archive next to it and runs the host in plain Node, with
 * a simulated Electron module.
 */
import { extractAll, extractFile, listPackage } from '@electron/asar';
import { execFileSync, spawn } from 'node:child_process';
import { chmodSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { editionOf } from '#editions/editions';
import { bundleHost } from '../bundle-host';
import { writeTogether } from './host-files';
import { planOf } from './plan';
import { Settings } from './settings';

const root = fileURLToPath(new URL('../..', import.meta.url));
const numbers = { version: '1.2.3', buildVersion: '182', runtime: '45.8.3' };
let folder: string;
let archive: string;

/** Simulates Electron without a window and logs the calls of the host. Like Electron, it takes a moment to be ready. */
const runtime = `
const { EventEmitter } = require('node:events');
process.resourcesPath = __dirname;
const anything = () => new Proxy(function () {}, { get: (_, name) => (name === 'then' ? undefined : anything()), apply: anything });
let isReady = false;
const ready = new Promise((resolve) => setTimeout(resolve, 100)).then(() => void (isReady = true));
const onceReady = (part) => new Proxy(part, { get: (_, name) => {
  if (!isReady) throw new Error('The runtime is not ready for ' + name);
  return part[name];
} });
exports.app = Object.assign(new EventEmitter(), {
  commandLine: anything(), setPath() {}, getPath: () => process.env.DATA, getVersion: () => '1.2.3', getName: () => 'x',
  requestSingleInstanceLock: () => true,
  isDefaultProtocolClient: () => false, setAsDefaultProtocolClient: (scheme) => console.log('links ' + scheme),
  userAgentFallback: '', whenReady: () => ready, quit: () => process.exit(), exit: (code) => process.exit(code),
});
exports.BrowserWindow = onceReady(class extends EventEmitter {
  static getAllWindows = () => [];
  webContents = new EventEmitter();
  loadURL = async (url) => console.log('shows ' + url);
  isDestroyed = () => false; isMinimized = () => false; show() {} focus() {}
});
exports.ipcMain = exports.Menu = exports.shell = anything();
exports.dialog = onceReady(anything());
exports.session = onceReady({
  defaultSession: { clearCache: async () => {}, clearStorageData: async () => {} },
  // Persistent sessions must not be used: nobody could sign out of them.
  fromPartition: (name) => (name.startsWith('persist:') ? undefined : anything()),
});
exports.safeStorage = onceReady({
  getSelectedStorageBackend: () => 'basic_text', isAsyncEncryptionAvailable: async () => false,
});
exports.screen = onceReady({ getPrimaryDisplay: () => ({ workAreaSize: { width: 1440, height: 900 } }) });
`;

/**
 * Creates the parent folders first, so that callers can name nested places directly.
 */
function write(place: string, text: string): void {
  mkdirSync(dirname(place), { recursive: true });
  writeFileSync(place, text);
}

// All input has to be in the folder before the packaging tool starts, because the tool packs what
// it finds there.
beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'package-'));
  const settings = new Settings({
    STAGE_SHOP: 'https://stage.example',
    STAGE_SHOP_STORE: 'https://pictures.example/{edition}/',
    SHOP_VISITOR_KEY: 'token of the stage shop',
  });
  const target = { edition: editionOf('NRA-CH'), platform: 'win', environment: 'stage' } as const;
  const { files, packaging } = planOf(target, 'build', numbers, settings);
  writeTogether(folder, files);
  await bundleHost(join(folder, 'host'));
  write(join(folder, 'webapp/index.html'), '<head></head>');
  // These lie in the folder but must stay out of the package. Each has an extension, so the
  // listing in the first test would show it. The folder webapp.new is what an interrupted copy of
  // the page leaves behind.
  for (const secret of ['certs/own.pfx', '.env', 'scripts/upload.sh', 'dist/earlier.exe', 'webapp.new/index.html']) {
    write(join(folder, secret), '');
  }
  // An empty folder replaces Electron, which would have to be downloaded.
  const empty = join(folder, 'runtime');
  // The default fuses of Electron: marker, version, count and one value each.
  write(join(empty, 'electron'), `dL7pKGdnNz796PbbjQWNKmHXBZaB9tsX\x01\x08${'1'.repeat(8)}`);
  chmodSync(join(empty, 'electron'), 0o755);
  // The file is only there to create the resources folder, in which the archive ends up.
  write(join(empty, 'resources/x'), '');
  // The plan is for Windows, but the test packs an unpacked Linux folder. Only the flags for
  // platform and architecture are dropped, so the record, the output folder and --publish=never
  // are used as planned.
  const args = packaging!.args.filter((arg) => !['--win', '--x64'].includes(arg));
  // Runs in the temporary folder, because the planned paths are relative to it. A failing exit
  // code throws, and then no test runs.
  execFileSync(
    process.execPath,
    [join(root, 'node_modules/electron-builder/cli.js'), '--linux', 'dir', ...args, `--config.electronDist=${empty}`],
    { cwd: folder, stdio: 'pipe' },
  );
  archive = join(folder, 'dist/NRA-CH/stage/linux-unpacked/resources/app.asar');
});
afterAll(() => rmSync(folder, { recursive: true }));

it('packs only the files that the program needs', () => {
  // The listing also contains folders, which this filter removes by asking for an extension.
  const packed = listPackage(archive, { isPack: false }).filter((file) => /\.\w+$/.test(file));
  expect(packed.sort()).toEqual(
    ['builds/build-config.json', 'host/main.js', 'host/preload.cjs', 'package.json', 'webapp/index.html'].map(
      (file) => `/${file}`,
    ),
  );
});

it('the packaged runtime takes no options or variables from outside, and runs only its own scripts', () => {
  const unpacked = join(archive, '../..');
  // The fuses are bytes inside the program file. Its name is not assumed here, so each file at the
  // top level is searched.
  const runtimes = readdirSync(unpacked, { withFileTypes: true }).filter((entry) => entry.isFile());
  // Reading as latin1 turns each byte into one character, so the pattern can count bytes. The 8
  // characters it names and the 26 after them cover the marker of 32, the version and the count;
  // the next eight are the values. The s flag lets the dot match line breaks too.
  const wires = runtimes.flatMap(
    ({ name }) => /(?<=dL7pKGdn.{26})[01]{8}/s.exec(readFileSync(join(unpacked, name), 'latin1')) ?? [],
  );
  // All eight values were 1 before packaging. The four zeros are the fuses that the record sets to
  // false; the four ones are the two it sets to true and the two it does not mention.
  expect(wires.map(String)).toEqual(['01001110']);
});

it('the sandboxed preload script requires nothing but the runtime', () => {
  const preload = extractFile(archive, 'host/preload.cjs').toString();
  // The list must match exactly, so a second call of require would fail here as well.
  expect([...preload.matchAll(/require\("([^"]+)"\)/g)].map(([, name]) => name)).toEqual(['electron']);
});

it('the packaged program starts with its own edition and shop', async () => {
  const program = join(folder, 'installed');
  extractAll(archive, program);
  // The archive has no node_modules of its own. Node searches upwards from host/main.js and finds
  // this module when the host asks for electron.
  write(join(program, 'node_modules/electron/index.js'), runtime);
  const host = spawn(process.execPath, [join(program, 'host/main.js')], {
    // Runs like an installed program, because other tests in this process change the variable.
    env: { ...process.env, NODE_ENV: 'production', DATA: join(folder, 'data') },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  try {
    // The order of the lines matters: the host first registers its link scheme and then shows the
    // page. If it exits early, the value is undefined and the expectation fails.
    const lines = createInterface(host.stdout)[Symbol.asyncIterator]();
    expect((await lines.next()).value).toBe('links nrachstage');
    const shown: string = (await lines.next()).value;
    // The host itself serves the page, so it must still be running during this request.
    const page = await (await fetch(shown.slice('shows '.length))).text();
    expect(page).toContain('"shopAddress":"https://stage.example"');
    expect(page).toContain('"partsApart":{"store":"https://pictures.example/nra-ch"}');
    expect(page).toContain('"environmentType":"stagenrach"');
    expect(page).toContain('"visitor":"token of the stage shop"');
  } finally {
    host.kill();
  }
});
