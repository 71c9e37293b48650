import type { Edition } from '#editions/editions';
import { countries, countryName, countryOf, parcels, productZone } from '../catalogue/postage';
import type { Product } from '../catalogue/products/product';
import { products } from '../catalogue/products/products';
import { say, spoken, type Words } from '../catalogue/words';
import { addressOf } from './addresses';
import { type RichText, richText } from './rich-text';

/** How an edition writes a page in one language: names, amounts of money and addresses stand in for their marks. */
export class Wording {
  private readonly money: Intl.NumberFormat;

  constructor(
    readonly edition: Edition,
    readonly language: string,
  ) {
    // Swiss prices look the same in every language.
    const locale = edition.country === 'ch' ? 'de-CH' : { de: 'de-DE', en: 'en-GB', fr: 'fr-FR' }[spoken(language)];
    this.money = new Intl.NumberFormat(locale, { style: 'currency', currency: edition.currency });
  }

  text(words: Words): string {
    const { brand } = this.edition;
    return say(words, this.language)
      .replaceAll('{brand}', brand[0].toUpperCase() + brand.slice(1))
      .replace(/\{([\d.]+)\}/g, (_, amount: string) => this.money.format(Number(amount)))
      .replace('{postage}', () => this.money.format(lowestPostage(this.edition)))
      .replace(/\{postage (\w+)\}/g, (_, parcel: Product['parcel']) => this.postage(parcel))
      .replace(/\{([A-Z]+)\}/g, (_, category: string) => this.money.format(lowestPrice(category)));
  }

  rich(words: Words): RichText {
    return richText(this.text(words), (page) => this.address(page));
  }

  address(page: string): string {
    return addressOf(page, this.edition, this.language);
  }

  /** One line for each country. */
  private postage(parcel: Product['parcel']): string {
    const zones = productZone({ parcel });
    return countries
      .map(({ code }) => {
        const [mail, express] = zones
          .filter((zone) => zone.countryCode === code)
          .map((zone) => this.money.format(Number(zone.firstPrice)));
        const fast = express ? say([', Express %d', ', express %d'], this.language).replace('%d', express) : '';
        return `- ${countryName(code, spoken(this.language))}: ${mail}${fast}`;
      })
      .join('\n');
  }
}

function lowestPrice(category: string): number {
  const sold = Object.values(products).filter((each) => each.category === category && !each.gone && !each.plain);
  return Math.min(...sold.map((each) => each.sale ?? each.price ?? Infinity));
}

function lowestPostage({ oemCode }: Edition): number {
  const ways = (Object.keys(parcels) as Product['parcel'][]).flatMap((parcel) => productZone({ parcel }));
  return Math.min(...ways.filter((way) => way.countryCode === countryOf(oemCode)).map((way) => Number(way.firstPrice)));
}
