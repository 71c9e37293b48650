/*
 * Lists the pickup shops in the requested countries and, separately, those among them that the
 * customer has already used for an order.
 */
import { countryOf } from '#editions/editions';
import type { Area } from '../area';
import { pickupLocation, pickupLocations } from './pickup-shops';

export const pickup: Area = {
  'partner/getpickuplocations': {
    token: 'user',
    handle({ data, user, language, oemCode }, { database }) {
      // The pickup shops are in Germany and Austria, so only editions of these countries offer them.
      const isNear = ['DE', 'AT'].includes(countryOf(oemCode));
      // An empty list also empties the used shops, since their country must be in it.
      const countries = isNear ? data.codes('countryCode', '') : [];
      // Grouping gives each shop once, and sorting by the highest order id puts the one used last
      // first.
      const used = database.all<{ pickupShop: string }>(
        `select pickupShop from orders where userId = ? and status != 'open' and pickupShop != ''
         group by pickupShop order by max(id) desc`,
        user.id,
      );
      return {
        data: {
          allPickupLocations: pickupLocations(countries, language),
          usedPickupLocations: used.flatMap(({ pickupShop }) => {
            const shop = pickupLocation(pickupShop, language);
            return shop && countries.includes(shop.countryCode) ? shop : [];
          }),
        },
      };
    },
  },
};
