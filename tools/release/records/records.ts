/*
 * Chooses the builder for a target's packaging configuration and names the file that holds it. The
 * planner uses the same path to find the record among the planned files and to pass it to the
 * packaging tool, so the path must depend on nothing but the target.
 */
import type { Configuration } from 'electron-builder';
import type { EditionConfig } from '#editions/edition-config';
import { idWords, urlScheme } from '#editions/editions';
import type { Settings } from '../settings';
import { isDemo, type Target } from '../targets';
import { demoRecord } from './demo';
import { macRecord, winRecord } from './regular';
import { storeRecord } from './store';

/** Returns the configuration of the packaging tool for one package. */
export function packagingRecord(target: Target, config: EditionConfig, settings: Settings): Configuration {
  const { edition, platform, environment } = target;
  // Demos come first because 'demo-mas' is not equal to 'mas' and would otherwise get a regular
  // record.
  if (isDemo(environment)) return demoRecord(target, config, settings);
  if (environment === 'mas') return storeRecord(edition, config);
  return platform === 'mac' ? macRecord(target, config, settings) : winRecord(target, config, settings);
}

/** Path of a packaging record. Each brand has its own naming scheme. */
export function recordPath({ edition, platform, environment }: Target): string {
  const { group, oemCode } = edition;
  const code = urlScheme(edition);
  const brand = idWords[group];
  if (environment === 'demo-mas') return `builds/nimbra/${code}/build-mas-${code}-demo.json`;
  if (environment.startsWith('demo-certum')) {
    // Cutting off the prefix leaves '-stage' of 'demo-certum-stage', or nothing if there is no
    // suffix.
    return `builds/nimbra/${code}/build-win-${code}${environment.slice('demo-certum'.length)}-certum.json`;
  }
  if (isDemo(environment)) return `builds/nimbra/${code}/build-${platform}-${code}-${environment}.json`;

  const signed = platform === 'win' ? 'certum' : '';
  // Drops empty words, so an unsigned name does not end in a stray mark.
  const named = (mark: string, ...words: string[]): string => `${words.filter(Boolean).join(mark)}.json`;
  const kind = environment === 'mas' ? ['mas', code] : [platform, code, environment, signed];
  // The folder is named live for stage versions too; only the file name tells them apart.
  if (group === 'NRA') return `builds/${brand}/live/${code}/${named('-', 'build', ...kind)}`;
  if (group === 'QY') {
    const live = environment === 'live' ? 'live' : '';
    // Only live versions are marked, so stage on Windows gives build.win.qy.certum.json.
    return `builds/${brand}/${named('.', 'build', kind[0]!, 'qy', live, signed)}`;
  }
  // Here certum precedes the environment: win-vlkat-certum-live.json, but
  // win-vlkde-stage-certum.json for VLK-DE.
  if (oemCode === 'VLK-AT' && signed) return `builds/${brand}/${code}/${named('-', 'win', code, signed, environment)}`;
  return `builds/${brand}/${code}/${named('-', ...kind)}`;
}
