/*
 * Turns the short page names used in the content into paths for one edition and language, and
 * tells whether a link leads to a category with something to order. A name is looked up in four
 * tables, whose paths come from the edition's page paths, the categories, fixed pairs of words or
 * the shop's messages. The index of slugs in `pages.ts` is built with `addressOf` too, so renaming
 * a page here also changes the slug it is found by.
 */
import type { Edition } from '#editions/editions';
import { type PageKey, pagePaths } from '#editions/pages';
import { categoryOf } from '../catalogue/categories';
import { offeredCategories } from '../catalogue/category-files';
import { say, type Words } from '../catalogue/words';
import { message } from '../store/texts';

/** Pages whose paths the program defines, by their names in the content. */
const ofProgram: Readonly<Partial<Record<string, PageKey>>> = {
  cart: 'CART_PREVIEW',
  checkout: 'CHECKOUT_PREVIEW',
  thanks: 'THANKYOU_PREVIEW',
  rate: 'THANKYOU_RATING',
  account: 'ACCOUNT_PREVIEW',
  deleteAccount: 'DELETE_PROFILE',
  orders: 'ORDERS_PREVIEW',
  projects: 'PROJECTS_PREVIEW',
  sharedProjects: 'PROJECT_SHARE',
  photos: 'PHOTOS_PREVIEW',
  upload: 'UPLOAD_FOTO',
  subscribe: 'NEWSLETTER_SUBSCRIBE',
  unsubscribe: 'NEWSLETTER_UNSUBSCRIBE_PREVIEW',
  help: 'FAQ_PREVIEW',
  contact: 'CONTACTUS_PREVIEW',
  terms: 'AGB',
  privacy: 'PRIVACYPOLICY_PREVIEW',
  imprint: 'IMPRESSUM',
};

/**
 * Both functions below read this table. A category name missing here would count as leading to an
 * offer and get the address "/".
 */
const ofCategories: Readonly<Partial<Record<string, string>>> = {
  books: 'PHOTOBOOK',
  calendars: 'CALENDAR',
  prints: 'PRINT',
  walls: 'WALLART',
  cards: 'CARD',
  gifts: 'GIFT',
};

/** False for links to categories that have nothing to order. */
export function leadsToOffer(link = ''): boolean {
  // The query plays no part, so "books?product=PB-21-HC" is judged as `books`. Names that are no
  // category, and a missing link, count as leading somewhere.
  const category = ofCategories[link.split('?')[0]!];
  return !category || offeredCategories.some(({ code }) => code === category);
}

/**
 * The English path is also the key of its translations, so changing it here alone makes other
 * languages fall back to the English path.
 */
const others: Readonly<Partial<Record<string, Words>>> = {
  prices: ['/app/preise', '/app/prices'],
  specialTerms: ['/app/sonderbedingungen', '/app/special-conditions'],
  cancel: ['/app/bestellung-stornieren', '/app/cancel-order'],
  friends: ['/app/freunde-einladen', '/app/invite-friends'],
  ideas: ['/app/ideen', '/app/ideas'],
  travelBook: ['/app/reisebuch', '/app/travel-book'],
  weddingBook: ['/app/hochzeitsbuch', '/app/wedding-book'],
  babyBook: ['/app/babybuch', '/app/baby-book'],
  recipeBook: ['/app/rezeptbuch', '/app/recipe-book'],
  yearBook: ['/app/jahrbuch', '/app/yearbook'],
  petBook: ['/app/tierbuch', '/app/pet-book'],
  grandparents: ['/app/geschenke-fuer-grosseltern', '/app/presents-for-grandparents'],
  winter: ['/app/winterangebot', '/app/winter-offer'],
  fromPhone: ['/app/fotos-vom-smartphone', '/app/photos-from-your-phone'],
  complaint: ['/app/reklamation', '/app/complaint'],
};

/** Pages whose paths are in the shop's messages, translated to every language. */
const ofMessages: Readonly<Partial<Record<string, string>>> = {
  delivery: 'deliveryPage',
  software: 'softwarePage',
};

/** The address of a page, by its name in the content; "books?product=PB-21-HC" keeps its query. */
export function addressOf(link: string, edition: Edition, language: string): string {
  // "books?product=PB-21-HC" gives the name `books` and the query `product=PB-21-HC`, which is
  // appended to the category's path. A name in none of the tables ends at "/".
  const [name = '', query] = link.split('?');
  const key = ofProgram[name];
  const category = ofCategories[name];
  const other = others[name];
  const text = ofMessages[name];
  const path = key
    ? `/app/${pagePaths(edition, language)[key]}`
    : category
      ? say(categoryOf(category).url, language)
      : text
        ? `/app/${message(language, text)}`
        : other
          ? say(other, language)
          : '/';
  return query ? `${path}?${query}` : path;
}
