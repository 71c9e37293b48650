/*
 * Holds the pickup shops in a table and turns them into location records in the customer's
 * language. `pickupLocations` filters the table by country and builds each record with
 * `pickupLocation`, which also serves single numbers, such as those stored in orders. Texts are
 * pairs with German first and English second, from which `say` takes one.
 */
import { countryName } from '../catalogue/postage';
import { say, type Words } from '../catalogue/words';

/** A shop in which customers can pick up their order. */
interface PickupShop {
  readonly name: string;
  /**
   * All parts are strings, so that a postcode such as the one in Leipzig keeps its leading zero.
   */
  readonly address: readonly [street: string, houseNumber: string, zipcode: string, city: string];
  /**
   * Selects the shop in `pickupLocations` and also decides its dialling code: DE gets +49 and
   * every other code +43, so a shop in a third country needs a change there too.
   */
  readonly countryCode: string;
  /** Percentage of the postage that the customer gets back. */
  readonly discount: number;
  readonly hours: Words;
}

const pickupShop = (
  name: string,
  address: PickupShop['address'],
  countryCode: string,
  discount: number,
  hours: Words,
): PickupShop => ({ name, address, countryCode, discount, hours });

/** Pickup shops by number. Orders store this number. */
const shops: Readonly<Record<string, PickupShop>> = {
  1: pickupShop('Foto Lindenhof', ['Lindenstraße', '14', '79098', 'Freiburg'], 'DE', 50, [
    'Mo bis Fr 9 bis 18.30 Uhr, Sa bis 14 Uhr. Parkplatz im Hof.',
    'Mon to Fri 9 am to 6.30 pm, Sat until 2 pm. Parking in the yard.',
  ]),
  2: pickupShop('Bilderladen am Markt', ['Marktplatz', '3', '04109', 'Leipzig'], 'DE', 50, [
    'Mo bis Sa 10 bis 19 Uhr.',
    'Mon to Sat 10 am to 7 pm.',
  ]),
  3: pickupShop('Papier & Licht', ['Kaistraße', '22', '24103', 'Kiel'], 'DE', 0, [
    'Di bis Fr 10 bis 18 Uhr, Sa 10 bis 13 Uhr.',
    'Tue to Fri 10 am to 6 pm, Sat 10 am to 1 pm.',
  ]),
  4: pickupShop('Fotohaus Getreidegasse', ['Getreidegasse', '31', '5020', 'Salzburg'], 'AT', 50, [
    'Mo bis Fr 9 bis 18 Uhr, Sa bis 13 Uhr.',
    'Mon to Fri 9 am to 6 pm, Sat until 1 pm.',
  ]),
  5: pickupShop('Bildwerk Wien Neubau', ['Siebensterngasse', '8', '1070', 'Wien'], 'AT', 0, [
    'Mo bis Fr 10 bis 19 Uhr.',
    'Mon to Fri 10 am to 7 pm.',
  ]),
};

/** The pickup shops in these countries, in the program's format. */
export const pickupLocations = (countryCodes: readonly string[], language: string) =>
  Object.keys(shops)
    .filter((id) => countryCodes.includes(shops[id]!.countryCode))
    .map((id) => pickupLocation(id, language)!);

/**
 * Returns undefined for a number without a shop, which callers with a stored number must handle.
 * `pickupLocations` takes its numbers from the table itself and so gets a record for each.
 */
export function pickupLocation(id: string, language: string) {
  // Checks for an own property, because a plain lookup of an inherited name such as `constructor`
  // would find a function instead of a shop.
  if (!Object.hasOwn(shops, id)) return undefined;
  const { name, address, countryCode, discount, hours } = shops[id]!;
  const [street, houseNumber, zipcode, city] = address;
  return {
    id,
    firstName: '',
    lastName: '',
    gender: '',
    company: name,
    street,
    houseNumber,
    zipcode,
    city,
    countryCode,
    countryName: countryName(countryCode, language),
    phone: `${countryCode === 'DE' ? '+49' : '+43'}-000000${id}`,
    email: `shop${id}@example.com`,
    emailText: say(
      [
        'Wir schreiben Ihnen, sobald die Bestellung abholbereit ist.',
        'We will write to you as soon as your order is ready to collect.',
      ],
      language,
    ),
    description: say(hours, language),
    shippingDiscount: discount,
  };
}
