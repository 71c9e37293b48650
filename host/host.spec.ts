import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { editionOf } from '#editions/editions';
import type { Desktop } from './desktop';
import { startHost } from './host';

it('opens one window for a link and for the call to the front that comes with it, and takes links that a browser opened', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'host-'));
  writeFileSync(join(folder, 'index.html'), '<head></head>');
  const send = vi.fn();
  let close = () => {};
  const open = vi.fn(async () => ({
    closed: new Promise<void>((resolve) => (close = resolve)),
    bringToFront: () => {},
    send,
  }));
  const workArea = async () => ({ width: 0, height: 0 });
  const desktop = { serve: () => {}, setMenu: () => {}, workArea, open } as unknown as Desktop;
  const places = { webFolder: folder, dataFolder: folder, shopAddress: '' };
  const host = await startHost({ ...places, desktop, edition: editionOf('VLK-DE'), version: '1.0.0' });
  close();
  await vi.waitFor(() => expect(host.mainWindow()).toBeUndefined());

  await Promise.all([host.show('vlkde://open'), host.show()]);
  expect(open).toHaveBeenCalledTimes(2);
  expect(send).toHaveBeenCalledWith('onDeepLink', 'vlkde://open');

  const body = '/app/register-confirmation?key=abc';
  const openLink = (origin: string) => fetch(`${host.appUrl}/open`, { method: 'POST', body, headers: { origin } });
  expect([(await openLink('https://example.com')).status, (await openLink(host.appUrl)).status]).toEqual([403, 204]);
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));
  expect(send).toHaveBeenLastCalledWith('onDeepLink', `vlkde:/${body}`);
  await host.close();
  rmSync(folder, { recursive: true });
});
