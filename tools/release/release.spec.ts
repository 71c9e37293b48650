/*
 * Tests a release from the choice of targets to the announcement, with a local shop and a
 * temporary folder. `planned` turns edition codes into plans, and a function in place of the
 * packaging tool means that nothing is really built. Shop, folder and settings are created once
 * and shared, so files that one test leaves are still in the folder for the next.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { editionOf } from '#editions/editions';
import { shopKeys } from '#editions/shop-keys';
import { startShop } from '#local-shop/server';
import { ask as askShop } from '#local-shop/testing';
import { choose } from './choices';
import { writeTogether } from './host-files';
import { type Plan, planOf } from './plan';
import { carryOut, obstacles } from './run';
import { Settings } from './settings';

const numbers = { version: '1.2.3', buildVersion: '182', runtime: '45.8.3' };
let folder: string;
let shop: Awaited<ReturnType<typeof startShop>>;
let settings: Settings;

beforeAll(async () => {
  folder = mkdtempSync(join(tmpdir(), 'release-'));
  shop = await startShop();
  // Settings that aren't given here don't throw: `of` returns their name in angle brackets, so
  // plans can be made without storage accounts or certificates. {country} is replaced for each
  // edition, which gives `/be` for NRA-BE.
  settings = new Settings({
    LIVE_SHOP: shop.url,
    SHOP_VISITOR_KEY: shopKeys.visitor,
    LIVE_DOWNLOADS: 'https://downloads.example/{country}',
  });
});
beforeEach(() => {
  for (const speaks of ['log', 'error'] as const) vi.spyOn(console, speaks).mockImplementation(() => {});
});
afterAll(async () => {
  vi.restoreAllMocks();
  await shop.close();
  rmSync(folder, { recursive: true });
});

const planned = (codes: string[], mode: 'build' | 'upload' = 'upload') =>
  codes.map((code) =>
    planOf({ edition: editionOf(code), platform: 'win', environment: 'live' }, mode, numbers, settings),
  );
/**
 * Asks the shop for the Windows installer of an edition. The data is undefined as long as none was
 * announced.
 */
const installerAt = async (OEM: string) =>
  (await askShop(shop, 'device/manageapp', { type: 'download', deviceType: 'DesktopApp-Win', OEM, langCode: 'NL' }))
    .data;
/** Returns the code of the edition in the folder. */
const stamped = (): string => JSON.parse(readFileSync(join(folder, 'builds/build-config.json'), 'utf8')).oemCode;

it('packages and announces one edition after another, and stops at the first failure', async () => {
  const packaged: string[] = [];
  const release = carryOut(planned(['NRA-BE', 'DV-AT', 'DV-DE']), folder, async ({ args }) => {
    // The plan's files are in the folder before the tool runs, so the record that `--config=`
    // names can be read here. Noting it together with the stamped code shows that both belong to
    // the same edition.
    const record = args.find((arg) => arg.startsWith('--config='))!.slice('--config='.length);
    const { productName } = JSON.parse(readFileSync(join(folder, record), 'utf8'));
    packaged.push(`${stamped()} as ${productName}`);
    // Failing at the second of three editions shows both sides: NRA-BE is already announced, and
    // DV-DE never reaches the tool.
    if (stamped() === 'DV-AT') throw new Error('The certificate has expired.');
  });
  await expect(release).rejects.toThrow('Packaging failed for dv-at');
  expect(packaged).toEqual(['NRA-BE as nimbra DUX4 (be)', 'DV-AT as DorvikPrint DUX4 (at)']);
  expect(await installerAt('NRA-BE')).toEqual({
    deviceUrl: 'https://downloads.example/be/nimbra/live/nrabe/nimbra DUX4 (be)-1.2.3(182).exe',
  });
  expect(await installerAt('DV-AT')).toBeUndefined();
});

it('names the editions whose announcement was refused, and continues', async () => {
  const [refused, taken] = planned(['NRA-BE', 'NRA-CH']) as [Plan, Plan];
  // The shop refuses this address, which must not keep NRA-CH from being announced.
  refused.announcement!.data.deviceUrl = 'nowhere';
  expect(await carryOut([refused, taken], folder, async () => {})).toEqual(['NRA-BE']);
  expect(await installerAt('NRA-CH')).toBeDefined();
});

it('never mixes the files of two editions in a folder', () => {
  const [earlier, later] = planned(['VLK-DE', 'VLK-AT'], 'build') as [Plan, Plan];
  writeTogether(folder, earlier.files);
  // A folder in place of the last file makes writing fail.
  mkdirSync(join(folder, 'last.new'));
  // The later edition's build config must not be in place after the failure, so new contents have
  // to be written completely before the first of them replaces an old file.
  expect(() => writeTogether(folder, { ...later.files, last: '' })).toThrow('EISDIR');
  expect(stamped()).toBe('VLK-DE');
});

it('says what is missing before it starts anything', () => {
  const edition = editionOf('NRA-AT');
  const demo = planOf({ edition, platform: 'win', environment: 'demo' }, 'build', numbers, new Settings({}));
  const certificate = `${join(folder, 'certs/NimbraATCA.pfx')} is missing.`;
  // The system is passed in, so the result doesn't depend on the machine that runs the test.
  // Nothing puts the certificate into the temporary folder, so it is reported for both systems.
  expect(obstacles([demo], folder, 'win32')).toEqual([certificate]);
  expect(obstacles([demo], folder, 'darwin')).toEqual(['Packages for win are made on win32 only.', certificate]);
});

// Each row holds a name, the options from the command line, the answers in the order of the
// questions, and a text that the outcome has to contain.
it.each([
  ['by questions only', {}, ['mac', 'nimbra', 'live', 'vlk-de', 'build + upload'], 'upload VLK-DE'],
  ['a project with one edition', {}, ['win', 'holmfast', 'stage', 'run only'], 'run QY-AT'],
  ['no mode for the store', {}, ['mac', 'dorvik', 'mas', 'all'], 'build DV-AT DV-DE'],
  [
    'without a question',
    { platform: 'win', environment: 'live', edition: 'DORVIK', mode: 'announce' },
    [],
    'announce DV-AT DV-DE',
  ],
  ['only one edition can run', { mode: 'run' }, ['win', 'dorvik', 'live', 'all'], 'Only one edition'],
  [
    'an environment of another platform is refused',
    { platform: 'win', environment: 'mas' },
    ['all'],
    'There is no "mas"',
  ],
])('chooses what to release: %s', async (_, given, answers, expected) => {
  const rest = [...answers];
  const ask = async (_message: string, choices: readonly string[]): Promise<string> => {
    const answer = rest.shift()!;
    // Checks the offered choices as well: an answer that isn't among them fails the row.
    expect(choices).toContain(answer);
    return answer;
  };
  // Success and failure both become text, such as `build DV-AT DV-DE` or the error's message, so
  // one expectation fits every row.
  const outcome = await choose(given, ask).then(
    ({ mode, targets }) => [mode, ...targets.map(({ edition }) => edition.oemCode)].join(' '),
    (error: Error) => error.message,
  );
  expect(outcome).toContain(expected);
  // An answer left over means that an expected question wasn't asked.
  expect(rest).toEqual([]);
});
