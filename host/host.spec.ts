import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { editionOf } from '#editions/editions';
import type { Desktop } from './desktop';
import { startHost } from './host';

it('opens one window for a link and for the call to the front that comes with it', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'host-'));
  writeFileSync(join(folder, 'index.html'), '<head></head>');
  const send = vi.fn();
  let close = () => {};
  const open = vi.fn(async () => ({
    closed: new Promise<void>((resolve) => (close = resolve)),
    bringToFront: () => {},
    send,
  }));
  const desktop = { serve: () => {}, workArea: async () => ({ width: 0, height: 0 }), open } as unknown as Desktop;
  const places = { webFolder: folder, dataFolder: folder, shopAddress: '' };
  const host = await startHost({ ...places, desktop, edition: editionOf('VLK-DE'), version: '1.0.0' });
  close();
  await vi.waitFor(() => expect(host.mainWindow()).toBeUndefined());

  await Promise.all([host.show('vlkde://open'), host.show()]);
  expect(open).toHaveBeenCalledTimes(2);
  expect(send).toHaveBeenCalledWith('onDeepLink', 'vlkde://open');
  await host.close();
  rmSync(folder, { recursive: true });
});
