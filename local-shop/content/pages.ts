/*
 * Finds the page for a slug and puts its complete record together. The pages of the content
 * modules are merged into one table by name, and an index for each edition and language leads from
 * slug to name. `pageAt` tries categories first, then this index, and last the specimen pages;
 * `record` then adds title, search texts, header, footer and blocks. The indexes are kept once
 * built, so the table of pages must not change while the program runs.
 */
import { type Edition, editions } from '#editions/editions';
import { categories } from '../catalogue/categories';
import { addressOf } from './addresses';
import type { Page } from './blocks';
import { footer, header } from './frame';
import { booksAndPrintsPages } from './pages/books-and-prints';
import { cartPages } from './pages/cart';
import { homePages } from './pages/home';
import { homeAndYearPages } from './pages/ideas/home-and-year';
import { journeyAndFamilyPages } from './pages/ideas/journeys-and-families';
import { ideaPages } from './pages/ideas/overview';
import { legalPages } from './pages/legal';
import { photoPages } from './pages/photos';
import { servicePages } from './pages/service';
import { wallsAndCardsPages } from './pages/walls-and-cards';
import { blockRecords } from './records/block-records';
import { specimenPage } from './specimen';
import { Wording } from './wording';

/** Pages whose content comes from the program. The shop only adds title, header and footer. */
const frames = {
  checkout: { title: ['Zahlung', 'Payment'] },
  account: { title: ['Mein Konto', 'My account'] },
  deleteAccount: { title: ['Konto löschen', 'Delete account'] },
  orders: { title: ['Meine Bestellungen', 'My orders'] },
  projects: { title: ['Meine Projekte', 'My projects'] },
  sharedProjects: { title: ['Geteilte Projekte', 'Shared projects'] },
  upload: { title: ['Fotos hochladen', 'Upload photos'] },
  subscribe: { title: ['Newsletter', 'Newsletter'] },
  unsubscribe: { title: ['Newsletter abbestellen', 'Unsubscribe from the newsletter'] },
} satisfies Record<string, Page>;

/**
 * If two modules use the same name, the later one wins. The order also matters for numbers,
 * because `record` derives a page's id from its position: a page inserted in the middle shifts the
 * ids of those after it.
 */
const pages: Readonly<Record<string, Page>> = {
  ...homePages,
  ...booksAndPrintsPages,
  ...wallsAndCardsPages,
  ...servicePages,
  ...legalPages,
  ...cartPages,
  ...photoPages,
  ...ideaPages,
  ...journeyAndFamilyPages,
  ...homeAndYearPages,
  ...frames,
};

/** Pages that are requested by fixed slugs. Mailed links open the start page, which shows their result. */
const fixedSlugs: Readonly<Partial<Record<string, readonly string[]>>> = {
  visitor: [
    '/dapp/home-login',
    '/mapp/home-login',
    '/home',
    '/app/reset-password',
    '/app/register-confirmation',
    '/app/confirm-email',
  ],
  customer: ['/dapp/home', '/mapp/home'],
  missing: ['/404'],
};

/**
 * Filled on demand by `indexOf`, with keys made of the edition's code and the language.
 */
const indexes = new Map<string, ReadonlyMap<string, string>>();

/** Finds a page of an edition by its slug. */
export function pageAt(slug: string, edition: Edition, language: string): Record<string, unknown> | undefined {
  // Category slugs contain the code, as in "/category/PHOTOBOOK", and are the same in every
  // language.
  const category = categories.find(({ code }) => slug === `/category/${code}`);
  const wording = new Wording(edition, language);
  // The page has a title but no blocks of its own; the labels are added only here.
  if (category) return { ...record(category.code, { title: category.name }, slug, wording), ...labels(wording) };
  // The slug must be in the language asked for: "/app/preise" is found in German, but in English
  // the page is filed under "/app/prices".
  const name = indexOf(edition, language).get(slug);
  return name === undefined ? specimenPage(slug, wording) : record(name, pages[name]!, slug, wording);
}

/** The edition for a language, if the request doesn't name one. */
export const editionSpeaking = (language: string): Edition =>
  editions.find((edition) => edition.oemCode !== 'QY-AT' && edition.languages.includes(language)) ?? editions[0]!;

/** Names of an edition's pages by slug. */
function indexOf(edition: Edition, language: string): ReadonlyMap<string, string> {
  const key = `${edition.oemCode} ${language}`;
  const known = indexes.get(key);
  if (known) return known;
  // A page with fixed slugs gets one entry for each of them and none for its address. If two pages
  // share a slug, the later one replaces the earlier.
  const index = new Map(
    Object.keys(pages).flatMap((name) =>
      (fixedSlugs[name] ?? [addressOf(name, edition, language)]).map((slug) => [slug, name] as const),
    ),
  );
  indexes.set(key, index);
  return index;
}

function record(name: string, page: Page, slug: string, wording: Wording): Record<string, unknown> {
  const { edition, language } = wording;
  // A name that isn't in the table, such as a category's code, gives -1 + 1 = 0. The first page
  // has number 1, so its blocks count from 100 * (1 + 1) = 200.
  const number = Object.keys(pages).indexOf(name) + 1;
  const title = wording.text(page.title);
  // Other languages get their own slug, except for fixed slugs and categories, which keep the
  // requested one. The keywords are the title's words of four letters or more: "My account" leaves
  // "account". `\p{L}` also matches umlauts, so "löschen" stays whole.
  return {
    id: number,
    documentId: name,
    page_slug: slug,
    locale: language,
    localizations: edition.languages.map((locale) => ({
      locale,
      page_slug: fixedSlugs[name] || !pages[name] ? slug : addressOf(name, edition, locale),
    })),
    seo_content: {
      id: 1,
      page_title: title,
      meta_description: page.about ? wording.text(page.about) : '',
      meta_keywords: (title.toLowerCase().match(/\p{L}{4,}/gu) ?? []).join(', '),
    },
    header_content: header(wording),
    footer_content: footer(wording),
    page_content: blockRecords(name, page.blocks ?? [], wording, 100 * (number + 1)),
  };
}

/** Texts that the theme selector shows beside the designs of a category. */
const labels = (wording: Wording) => ({
  dynamicComponentLabels: {
    fields: {
      label1: wording.text(['Alle Designs', 'All designs']),
      label2: wording.text([
        'Gestalten und Vorschau kosten nichts. Bezahlt wird erst, was Sie bestellen.',
        'Designing and previewing is free. You pay only for what you order.',
      ]),
      label6: wording.text(['%d Seiten im Preis, jede weitere %e', '%d pages included, each further page %e']),
      label7: wording.text(['Alle Designs', 'All designs']),
    },
  },
});
