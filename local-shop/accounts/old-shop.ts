import type { FastifyInstance } from 'fastify';
import type { Area, Shop } from '../area';
import { Fields } from '../fields';
import { formLook, plainPage, takeForms } from '../html';
import { message, ownWording } from '../store/texts';
import { accountOf, accountWith, updateAccount, readEmail } from './account';

/** The DV brand had another shop before, from which its customers can still move to this one. */
export const hasOldShop = (oemCode: string): boolean => oemCode.startsWith('DV-');

/** The shop's own texts for its pages. Editions with an old shop also get the address of its transfer page. */
export function textsFor(oemCode: string, language: string, url: string) {
  const { web } = ownWording(language);
  return {
    web: hasOldShop(oemCode) ? { ...web, register_existinguser_cta_url: `${url}/old-shop/transfer` } : { ...web },
  };
}

export const moving: Area = {
  'user/acceptmigration': {
    token: 'user',
    handle({ user }, shop) {
      if (accountOf(shop, user.id).migrated === 'Yes') return { status: 208 };
      updateAccount(shop, user.id, { migrated: 'Yes' });
      return { status: 200 };
    },
  },
};

/** Simulates the old shop, in which customers are already signed in. */
export async function oldShopPages(server: FastifyInstance, { shop }: { shop: Shop }): Promise<void> {
  takeForms(server);
  server.get('/old-shop/transfer', (_, reply) => reply.type('text/html').send(transferPage));
  server.post('/old-shop/transfer', ({ body }, reply) => {
    const account = accountWith(shop, readEmail(new Fields(body as Record<string, string>), 'email', 'de'));
    if (account) updateAccount(shop, account.id, { migrated: 'Yes' });
    // The parameter tells the program not to ask this customer again.
    return reply.redirect('/site/?isMigratedFromOld=true');
  });
}

const transferPage = plainPage(
  message('de', 'moveTitle'),
  `${formLook}
      label, input { display: block; width: 100%; box-sizing: border-box; }
      input { margin: 0.25rem 0 1.25rem; padding: 0.75rem; border: 1px solid #8b9094; border-radius: 10px; font: inherit; }`,
  `<p>${message('de', 'moveText')}</p>
    <form method="post">
      <label>E-Mail<input name="email" type="email" required value="olga@example.com" /></label>
      <button>${message('de', 'moveNow')}</button>
    </form>`,
  'de',
);
