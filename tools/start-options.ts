import { parseArgs } from 'node:util';
import { editionOf, urlScheme } from '#editions/editions';

/**
 * How an update fails: `broken` downloads stop halfway, `wrong` ones have an incorrect checksum, and a `closed` feed
 * rejects all requests.
 */
const updateFaults = ['broken', 'wrong', 'closed'] as const;
export type UpdateFault = (typeof updateFaults)[number];

/** The options of `npm start`, with the help that `--help` prints. `value` names what follows the option. */
const known = {
  edition: { type: 'string', value: 'CODE', help: 'starts another edition than VLK-DE, such as NRA-UK' },
  fresh: { type: 'boolean', help: 'deletes the customers, carts, orders and photos of earlier starts' },
  watch: { type: 'boolean', help: 'rebuilds the page after every change in web/ and reloads it at the same address' },
  hidden: { type: 'boolean', help: 'opens no window; open the printed address in any browser' },
  phone: { type: 'boolean', help: 'shows the program as in the phone app; Alt and the left arrow go back' },
  services: {
    type: 'boolean',
    help: 'turns on crash reports, analytics and written captions, as in some editions; the shop shows at /outside what they receive',
  },
  update: { type: 'string', value: 'VERSION', help: 'offers a newer version, such as 1.1.0' },
  'update-fault': { type: 'string', value: 'FAULT', help: `makes the update fail: ${updateFaults.join(', ')}` },
  as: { type: 'string', value: 'VERSION', help: 'starts as this version; the shop no longer supports 0.9.0' },
  help: { type: 'boolean', help: 'prints this list' },
} as const;

export const help = [
  'npm start -- [options] [link into the program]\n',
  ...Object.entries(known).map(([name, option]) => {
    const usage = 'value' in option ? `--${name} ${option.value}` : `--${name}`;
    return `  ${usage.padEnd(22)}${option.help}`;
  }),
].join('\n');

/** Reads the command line of `npm start`. Throws an error that explains a mistake. */
export function readOptions(args: readonly string[]) {
  const { values, positionals: links } = parseArgs({ args: [...args], allowPositionals: true, options: known });
  const edition = editionOf(values.edition ?? 'VLK-DE');
  const stray = links.find((link) => !link.startsWith(`${urlScheme(edition)}:`));
  if (stray)
    throw new Error(`"${stray}" is no link into this edition. Options follow two dashes: npm start -- --edition CODE`);
  for (const name of ['update', 'as'] as const)
    if (values[name] !== undefined && !/^\d+\.\d+\.\d+$/.test(values[name]))
      throw new Error(`--${name} needs a version such as 1.1.0.`);
  const fault = updateFaults.find((each) => each === values['update-fault']);
  if (values['update-fault'] !== undefined && !fault)
    throw new Error(`--update-fault is one of: ${updateFaults.join(', ')}`);
  return { ...values, edition, links, updateFault: fault };
}
