/*
 * Takes one customer through consent, a removal from the cart, two orders, a crash report, a
 * review and a refusal, and compares this with what the services received according to the shop.
 * The list of arrivals carries over from step to step, so the order of the steps matters. The last
 * check searches the whole list for customer data.
 */
import { expect, test } from 'vitest';
import { startProgram } from './harness';
import { signInAs } from './sign-in';

interface Arrival {
  service: string;
  data: { event?: string; tsCheckoutBuyerEmail?: string };
}

interface Driver {
  callBinding(name: string, ...args: unknown[]): Promise<unknown>;
}

test('reports sales and crashes to other services only with consent, and without customer data', async () => {
  const program = await startProgram({ hasServices: true, shop: { demo: true } });
  const { shop } = program;
  const arrived = async () => (await (await fetch(`${shop.url}/outside/arrived`)).json()) as Arrival[];
  // An entry that has an event goes by the name of that event, such as remove_from_cart, and any
  // other by its service.
  const names = async () => (await arrived()).map(({ service, data }) => data.event ?? service);
  try {
    const token = await signInAs(program);
    await program.go('/app/warenkorb');
    const answer = (name: 'Yes' | 'No') =>
      program.page.frameLocator('iframe[title=Services]').first().getByRole('button', { name, exact: true });
    await answer('Yes').waitFor();
    await program.page.locator('article.line').first().getByRole('button', { name: 'entfernen' }).click();
    await program.page.locator('ngb-modal-window .btn-danger').click();
    // The removal must be complete here. Otherwise the empty list below would only show that
    // nothing had happened yet.
    await expect.poll(() => program.page.locator('article.line').count()).toBe(2);
    expect(await arrived()).toEqual([]);
    await answer('Yes').click();
    // The removal took place before consent, so this event was held back and is sent afterwards.
    await expect.poll(names).toContain('remove_from_cart');
    // Tries to reach the host from an external script by using the browser driver.
    const stolen = program.page.frame({ url: /services/ })!.evaluate(async () => {
      const driver = (window as unknown as { __playwright__binding__controller__: Driver })
        .__playwright__binding__controller__;
      return driver.callBinding('askHost', 'loadUserInfo', []);
    });
    await expect(stolen).rejects.toThrow('Only the program may ask this.');
    // An external script can't open the program, for example with an address that signs in somebody else.
    const opened = program.page.waitForEvent('popup');
    await program.page
      .frame({ url: /services/ })!
      .evaluate((address) => void window.open(address, '_blank', 'noopener'), program.host.appUrl + '/#/app/warenkorb');
    // The popup event proves that a window did appear, and the poll then waits until it is closed.
    await expect.poll(async () => (await opened).isClosed()).toBe(true);

    await program.restart();
    const orders = shop.database.all<{ id: number }>('select id from orders limit 2').map(({ id }) => id);
    // Visits the second order twice: ids 7 and 8 give the visits 7, 8, 8. The offers must appear
    // on all three, but only two affiliate reports may arrive.
    for (const id of [...orders, orders[1]]) {
      await program.go(`/app/warenkorb/danke/${id}`);
      await program.page.frameLocator('.offers iframe').getByText('10 %').waitFor();
      await program.go('/app/warenkorb');
      // Without this wait, the next round could find the offers of the previous order.
      await program.page.locator('.offers').waitFor({ state: 'detached' });
    }
    expect((await names()).filter((name) => name === 'affiliate')).toHaveLength(orders.length);
    // The timer makes the error uncaught in the page instead of a rejection of evaluate. Its
    // message carries a name and the session, which the last check looks for.
    await program.page.evaluate(() =>
      setTimeout(() => {
        throw new Error(`Payment of Clara at http://x/?${localStorage['userInfo']} failed`);
      }),
    );
    await expect.poll(names).toEqual(expect.arrayContaining(['affiliate', 'offers', 'crash']));

    // Satisfied customers can leave a public review. Only this service gets the customer's email address.
    await program.go(`/app/warenkorb/bewerte-uns?orderNo=${orders[0]}`);
    await expect.poll(names).toContain('rating');
    const [rating] = (await arrived()).filter(({ service }) => service === 'rating');
    expect(rating!.data.tsCheckoutBuyerEmail).toBe('clara@example.com');

    // Goes to another page, because the invitation may cover the lower edge of this one.
    await program.go('/');
    await program.page.getByRole('button', { name: 'Datenschutz-Einstellungen' }).click();
    await answer('No').click();
    const before = (await names()).length;
    await program.go('/');
    await program.go('/app/warenkorb');
    await program.page.locator('article.line').first().waitFor();
    // After the refusal, two page changes must not add a single entry.
    expect(await names()).toHaveLength(before);
    // If the process of an external script crashes, the program must keep running.
    const { page } = program;
    const browser = await page.context().browser()!.newBrowserCDPSession();
    const processes = async () => (await browser.send('SystemInfo.getProcessInfo')).processInfo.length;
    const running = await processes();
    const service = await page.context().newCDPSession(page.frame({ url: /services/ })!);
    // The answer may never come from a process that has just crashed, so the call isn't awaited
    // and its rejection is ignored.
    service.send('Page.crash').catch(() => {});
    // A lower count proves that the crash took place before the program is asked for a sign of
    // life.
    await expect.poll(processes).toBeLessThan(running);
    expect(await page.evaluate(() => window.desktopBridge!.getOem())).toBe('VLK-DE');
    // The rating is left out, because that service does get the email address.
    const told = JSON.stringify((await arrived()).filter(({ service }) => service !== 'rating'));
    expect([token, 'Clara', 'clara@', shop.url].filter((secret) => told.includes(secret))).toEqual([]);
  } finally {
    await program.close();
  }
});
