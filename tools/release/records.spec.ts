/*
 * Plans an upload for every edition on Windows and macOS, in each environment it offers, and
 * compares the results with what the host and the page compute for themselves. The plans are made
 * once while the module loads, and most tests only read them. Nothing is packed or sent: the tests
 * look at the planned files, environment variables and descriptions. The last test makes its own
 * settings, because it checks how a setting is found.
 */
import { validateConfiguration } from 'app-builder-lib/out/util/config/config';
import { DebugLogger } from 'builder-util';
import type { Configuration } from 'electron-builder';
import { expect, it } from 'vitest';
import { editionOf, editions, urlScheme } from '#editions/editions';
import { bootFlags } from '#host/boot-flags';
import { environmentOf } from '#web/core/edition/environment';
import { describePlan, type Plan, planOf } from './plan';
import { recordPath } from './records/records';
import { Settings } from './settings';
import { type Environment, environmentsOf, isDemo, isForStore, isStage, type Platform } from './targets';

const numbers = { version: '1.2.3', buildVersion: '182', runtime: '45.8.3' };
/** Each setting has its own name as its value. `SERVICES` is empty, because it would have to be JSON. */
const settings = new Settings(
  new Proxy({}, { get: (_, name: string) => (/^SERVICES|_[A-Z]+_[A-Z]{2}$/.test(name) ? '' : name) }),
);

/**
 * The mode 'upload' yields the most complete plans, with files, packaging and, where allowed, an
 * announcement. An error while planning any target fails the whole module before its first test.
 */
const plans = editions.flatMap((edition) =>
  (['win', 'mac'] as const).flatMap((platform) =>
    environmentsOf(edition, platform).map((environment) =>
      planOf({ edition, platform, environment }, 'upload', numbers, settings),
    ),
  ),
);

/**
 * Parses the planned text, as the packaging tool will read it. The plan must contain a record,
 * which plans for 'run' and 'announce' do not.
 */
const recordOf = ({ target, files }: Plan): Configuration => JSON.parse(files[recordPath(target)]!);
const planFor = (oemCode: string, platform: Platform, environment: Environment): Plan =>
  plans.find(
    ({ target }) =>
      target.edition.oemCode === oemCode && target.platform === platform && target.environment === environment,
  )!;

it('writes a valid packaging record for each edition, each to its own file', async () => {
  // Two targets with the same path would overwrite each other's record; the set would then be
  // smaller than the list.
  expect(new Set(plans.map(({ target }) => recordPath(target))).size).toBe(plans.length);
  for (const plan of plans) await validateConfiguration(recordOf(plan), new DebugLogger(false));
});

it('host, page, packages, feeds and announcements of an edition agree', () => {
  for (const plan of plans) {
    const { target, config, announcement } = plan;
    const { edition, environment, platform } = target;
    const record = recordOf(plan);
    // The page's values are computed from the flags of the host and not from the configuration, so
    // that a difference between the two ways shows up.
    const flags = bootFlags(edition, config.shopAddress, isStage(environment), config);
    const { environmentType, shopAddress, shopKeys, paymentLibraries, partsApart } = flags;
    const page = environmentOf(edition, shopAddress, environmentType, shopKeys, paymentLibraries, partsApart);
    // The configuration lists languages separated by a comma and a space, with the default first:
    // 'de, fr' would have to match a page that starts in 'de'.
    expect([config.url, config.language.split(', ')[0]]).toEqual([page.API_URL, page.defaultLang]);
    expect(config.environmentType).toBe(environmentType);
    expect([record.appId, record.productName]).toEqual([config.appId, config.productName]);

    const scheme = urlScheme(edition, isStage(environment));
    // Demo programs leave links to the regular program.
    const isLinked = !isForStore(environment) && !isDemo(environment);
    expect(config.protocols?.[0]?.schemes).toEqual(isLinked ? [scheme] : undefined);
    // Demo and store targets leave the loop here, because the checks below expect an announcement
    // and the feeds of a regular program.
    if (isDemo(environment) || isForStore(environment)) {
      expect(announcement).toBeUndefined();
      continue;
    }
    // Windows learns the link scheme from the installer script, macOS from the record. The doubled
    // backslashes stand for single ones in the script, as in "Software\Classes\nrachstage".
    if (platform === 'win') expect(plan.files['nsis/installer.nsh']).toContain(`"Software\\Classes\\${scheme}"`);
    else expect(record.mac?.protocols).toEqual(config.protocols);

    const feeds = record.publish as { provider: string; url?: string; path?: string; bucket?: string }[];
    const storage = feeds.at(-1)!;
    // Each setting answers with its own name, so replacing one word turns the name of the bucket
    // setting into that of the public download address.
    const folder = `${storage.bucket!.replace('BUCKET', 'DOWNLOADS')}/${storage.path}`;
    // Repeats the pattern of artifactName with the numbers above: version 1.2.3 and build 182 give
    // '-1.2.3(182)' after the product name.
    const installer = `${config.productName}-1.2.3(182).${platform === 'mac' ? 'dmg' : 'exe'}`;
    expect(announcement?.data.deviceUrl).toBe(`${folder}/${installer}`);
    // A generic feed before the storage must point to the same folder that the installers are
    // uploaded to.
    if (feeds.length > 1) expect(feeds[0]).toEqual({ provider: 'generic', url: folder });
  }
});

// The naming schemes differ by brand, so the expected names are written out. NRA-ES, for instance,
// stores its live version under pellam but its stage version under nimbra. Where the last value is
// undefined, the record has no storage folder.
it.each([
  ['VLK-AT', 'win', 'live', 'builds/velkor/vlkat/win-vlkat-certum-live.json', 'velkor/live/vlkat'],
  ['VLK-DE', 'win', 'stage', 'builds/velkor/vlkde/win-vlkde-stage-certum.json', 'velkor/stage/vlkde'],
  ['QY-AT', 'mac', 'live', 'builds/ostrel/build.mac.qy.live.json', 'ostrel/live/qyat'],
  ['QY-AT', 'win', 'stage', 'builds/ostrel/build.win.qy.certum.json', 'ostrel/stage/qyat'],
  ['QY-AT', 'mac', 'mas', 'builds/ostrel/build.mas.qy.json', undefined],
  ['NRA-ES', 'mac', 'live', 'builds/nimbra/live/nraes/build-mac-nraes-live.json', 'pellam/live/nraes'],
  ['NRA-ES', 'win', 'stage', 'builds/nimbra/live/nraes/build-win-nraes-stage-certum.json', 'nimbra/stage/nraes'],
  ['DV-DE', 'mac', 'mas', 'builds/dorvik/dvde/mas-dvde.json', undefined],
  ['DV-DE', 'mac', 'stage', 'builds/dorvik/dvde/mac-dvde-stage.json', 'dorvik/stage/dvde'],
  ['NRA-FR', 'win', 'demo-live', 'builds/nimbra/nrafr/build-win-nrafr-demo-live.json', 'nimbra-dux4-demo-fr-live'],
  ['NRA-SE', 'mac', 'demo-mas', 'builds/nimbra/nrase/build-mas-nrase-demo.json', undefined],
  [
    'NRA-DE',
    'win',
    'demo-certum-stage',
    'builds/nimbra/nrade/build-win-nrade-stage-certum.json',
    'nimbra-dux4-de-stage',
  ],
] as const)(
  '%s for %s, %s: names its record and its folder in the storage',
  (oemCode, platform, environment, path, place) => {
    const plan = planFor(oemCode, platform, environment);
    expect(Object.keys(plan.files)).toContain(path);
    expect((recordOf(plan).publish as { path: string }[] | undefined)?.at(-1)?.path).toBe(place);
  },
);

it('writes and prints no secrets', () => {
  // Covers what is written to disk and what is printed. As the value of a setting is its own name,
  // a leaked secret would appear as that name.
  const told = JSON.stringify(plans.map((plan) => [plan.files, describePlan(plan)]));
  const secrets = ['STAGE_AWS_SECRET_ACCESS_KEY', 'LIVE_AWS_SECRET_ACCESS_KEY', 'CERTIFICATE_PASSWORD'];
  expect(secrets.filter((secret) => told.includes(secret))).toEqual([]);
  // Proves that the password does reach the packaging tool; otherwise the check above could pass
  // just because nothing reads it.
  expect(planFor('NRA-AT', 'win', 'demo').packaging?.environment).toMatchObject({
    WIN_CSC_KEY_PASSWORD: 'CERTIFICATE_PASSWORD',
  });
});

it("uses an edition's own setting, or fills the edition into the common one", () => {
  const own = new Settings({ LIVE_SHOP: 'https://{edition}.example', LIVE_SHOP_NRA_CH: 'https://ch.example' });
  // NRA-UK has no setting of its own, so its code in lower case fills the placeholder. NRA-CH has
  // one, whose name ends in the code with an underscore for the hyphen.
  expect(['NRA-UK', 'NRA-CH'].map((code) => own.of('LIVE_SHOP', editionOf(code)))).toEqual([
    'https://nra-uk.example',
    'https://ch.example',
  ]);
  // Asking for a missing setting does not throw but is remembered, so that missing() can report it
  // afterwards.
  own.of('LIVE_BUCKET', editionOf('NRA-CH'));
  expect(own.missing()).toEqual(['LIVE_BUCKET is missing: the storage for installers.']);
});
