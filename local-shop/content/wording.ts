/*
 * Fills the placeholders of a text with values that depend on an edition and a language. text
 * picks the language and replaces the marks in turn; rich does the same and then parses the
 * result, so the replaced values are in place before lines and links are split. Product prices
 * start in euros and are converted to the edition's currency, while postage comes from that
 * edition's zones and is just formatted.
 */
import { countryOf, type Edition } from '#editions/editions';
import { countries, countryName, parcels, productZone } from '../catalogue/postage';
import type { Product } from '../catalogue/products/product';
import { products } from '../catalogue/products/products';
import { say, type Words } from '../catalogue/words';
import { localPrice, writtenPrice } from '../prices/local-price';
import { addressOf } from './addresses';
import { type RichText, richText } from './rich-text';

/** Writes texts for one edition and language. Replaces their marks by names, prices and addresses. */
export class Wording {
  constructor(
    readonly edition: Edition,
    readonly language: string,
  ) {}

  text(words: Words): string {
    const { brand } = this.edition;
    // The price replacements are functions, so a $ in a price isn't read as a replacement pattern.
    // "{4.99}" becomes that amount as a local price, and a category in capitals becomes its lowest
    // price. "{postage}" is replaced once in a text.
    return say(words, this.language)
      .replaceAll('{brand}', brand[0]!.toUpperCase() + brand.slice(1))
      .replace(/\{([\d.]+)\}/g, (_, amount: string) => this.price(Number(amount)))
      .replace('{postage}', () => writtenPrice(lowestPostage(this.edition), this.edition.oemCode))
      .replace(/\{postage (\w+)\}/g, (_, parcel: Product['parcel']) => this.postage(parcel))
      .replace(/\{([A-Z]+)\}/g, (_, category: string) => this.price(lowestPrice(category)));
  }

  rich(words: Words): RichText {
    return richText(this.text(words), (page) => this.address(page));
  }

  address(page: string): string {
    return addressOf(page, this.edition, this.language);
  }

  /** Formats an amount in euros as a price in the edition's currency. */
  private price(euros: number): string {
    const { oemCode } = this.edition;
    return writtenPrice(localPrice(euros, oemCode), oemCode);
  }

  /** Postage for a kind of parcel, with one line for each country. */
  private postage(parcel: Product['parcel']): string {
    const zones = productZone({ parcel }, this.edition.oemCode);
    const home = countryOf(this.edition.oemCode);
    // Puts the home country first. The sort is stable, so the others keep their order, and
    // toSorted leaves the shared list unchanged.
    return countries
      .toSorted((one, other) => Number(other.code === home) - Number(one.code === home))
      .map(({ code }) => {
        const price = (way: string) => {
          const zone = zones.find(({ countryCode, shippingType }) => countryCode === code && shippingType === way);
          return zone ? writtenPrice(Number(zone.firstPrice), this.edition.oemCode) : '';
        };
        const express = price('MAIL-EXPRESS');
        const fast = express ? say([', Express %d', ', express %d'], this.language).replace('%d', express) : '';
        // The leading dash makes each country a list item when rich parses the text.
        return `- ${countryName(code, this.language)}: ${price('MAIL')}${fast}`;
      })
      .join('\n');
  }
}

function lowestPrice(category: string): number {
  // A sale price goes before the normal one. If no product of the category is left, the result is
  // Infinity.
  const sold = Object.values(products).filter((each) => each.category === category && !each.gone && !each.plain);
  return Math.min(...sold.map((each) => each.sale ?? each.price ?? Infinity));
}

function lowestPostage({ oemCode }: Edition): number {
  // Compares all kinds of parcels and ways of shipping, but just those to the home country.
  const ways = (Object.keys(parcels) as Product['parcel'][]).flatMap((parcel) => productZone({ parcel }, oemCode));
  return Math.min(...ways.filter((way) => way.countryCode === countryOf(oemCode)).map((way) => Number(way.firstPrice)));
}
