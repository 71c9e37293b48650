import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { editionOf } from '#editions/editions';
import type { Desktop, Pages } from './desktop';
import { startHost } from './host';

it('opens one window for a link, passes on links from a browser, and keeps the language', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'host-'));
  writeFileSync(join(folder, 'index.html'), '<head></head>');
  mkdirSync(join(folder, 'assets/services'), { recursive: true });
  writeFileSync(join(folder, 'assets/services/frame.html'), 'frame');
  const send = vi.fn();
  let close = () => {};
  let isOurs = true;
  let pages!: Pages;
  const open = vi.fn(async () => ({
    closed: new Promise<void>((resolve) => (close = resolve)),
    bringToFront: () => {},
    showsProgram: () => isOurs,
    send,
  }));
  const workArea = async () => ({ width: 0, height: 0 });
  const desktop = {
    serve: (served: Pages) => (pages = served),
    setMenu: () => {},
    workArea,
    open,
  } as unknown as Desktop;
  const places = { webFolder: folder, dataFolder: folder, shopAddress: '' };
  const host = await startHost({ ...places, desktop, edition: editionOf('NRA-CH'), version: '1.0.0' });
  close();
  await vi.waitFor(() => expect(host.mainWindow()).toBeUndefined());

  await Promise.all([host.show('nrach://open'), host.show()]);
  expect(open).toHaveBeenCalledTimes(2);
  expect(send).toHaveBeenCalledWith('onDeepLink', 'nrach://open');

  // The frame for external scripts is sandboxed, however its address is written.
  for (const path of ['/assets/services/frame.html', '/assets/%73ervices/frame.html', '//assets/services/frame.html']) {
    const reply = await fetch(host.appUrl + path);
    const isFrame = (await reply.text()) === 'frame';
    expect(reply.headers.get('content-security-policy')!.includes('sandbox')).toBe(isFrame);
  }

  const body = '/app/register-confirmation?key=abc';
  const openLink = (origin: string) => fetch(`${host.appUrl}/open`, { method: 'POST', body, headers: { origin } });
  expect([(await openLink('https://example.com')).status, (await openLink(host.appUrl)).status]).toEqual([403, 204]);
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2));
  expect(send).toHaveBeenLastCalledWith('onDeepLink', `nrach:/${body}`);

  // A bank's page couldn't receive the link. One to no certain page isn't passed on later either: it would reload the page
  // that completes the payment.
  isOurs = false;
  await host.show('nrach:/app/later');
  await host.show('nrach://open');
  expect(send).toHaveBeenCalledTimes(2);
  isOurs = true;
  pages.answer(host.mainWindow()!, 'setOemAndLanguage', ['NRA-CH', 'fr']);
  expect(send).toHaveBeenLastCalledWith('onDeepLink', 'nrach:/app/later');
  expect(pages.redirect('https://pay.example/?redirectResult=z')).toBe(
    `${host.appUrl}/#/nch/fr/app/warenkorb?redirectResult=z`,
  );
  await host.close();

  const next = await startHost({ ...places, desktop, edition: editionOf('NRA-CH'), version: '1.0.0' });
  expect(open).toHaveBeenLastCalledWith(expect.objectContaining({ url: `${next.appUrl}/#/nch/fr` }));
  await next.close();
  rmSync(folder, { recursive: true });
});
