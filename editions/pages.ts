/*
 * Turns page keys into the URL paths of the program's pages for one language. `words` holds a row
 * of space-separated words for each key, `word` picks one by the language's position in
 * `languages`, and `pagePaths` nests some of them below the cart or the account. The cart's word
 * depends on the edition alone, so a path can mix two languages.
 */
import type { Edition } from './editions';

/** The languages that the program has pages and texts in. */
export const languages = ['de', 'en', 'fr', 'it', 'es', 'nl', 'da', 'sv'] as const;

/**
 * URL words of the pages to which the program links, in the order of `languages`. Texts and content pages use the same
 * words.
 */
const words = {
  CART_PREVIEW: 'warenkorb cart panier carrello carro-de-compras winkelwagen varekurv varukorg',
  CHECKOUT_PREVIEW: 'zahlung checkout checkout checkout checkout checkout checkout checkout',
  THANKYOU_PREVIEW: 'danke thank-you merci grazie gracias bedankt tak tack',
  THANKYOU_RATING: 'bewerte-uns rate-us rate-us rate-us rate-us rate-us rate-us rate-us',
  ACCOUNT_PREVIEW: 'konto account compte account cuenta account konto konto',
  DELETE_PROFILE:
    'konto-loeschen delete-account supprimer-compte elimina-account eliminar-cuenta account-verwijderen slet-konto radera-konto',
  NEWSLETTER_UNSUBSCRIBE_PREVIEW:
    'newsletter-abmelden unsubscribe desabonnement disiscrizione darse-de-baja afmelden afmeld avregistrera',
  NEWSLETTER_SUBSCRIBE: 'newsletter newsletter newsletter newsletter newsletter nieuwsbrief nyhedsbrev nyhetsbrev',
  ORDERS_PREVIEW: 'bestellungen orders commandes ordini pedidos bestellingen ordrer bestallningar',
  PROJECTS_PREVIEW: 'projekte projects projets progetti proyectos projecten projekter projekt',
  PROJECT_SHARE:
    'geteilte-projekte shared-projects projets-partages progetti-condivisi proyectos-compartidos gedeelde-projecten delte-projekter delade-projekt',
  PHOTOS_PREVIEW: 'fotos photos photos foto fotos fotos fotos bilder',
  UPLOAD_FOTO:
    'fotos-hochladen upload-photos envoyer-photos carica-foto subir-fotos fotos-uploaden upload-fotos ladda-upp-bilder',
  CONTACTUS_PREVIEW: 'kontakt contact contact contatti contacto contact kontakt kontakt',
  FAQ_PREVIEW: 'hilfe help aide aiuto ayuda help hjaelp hjalp',
  AGB: 'agb terms cgv condizioni condiciones voorwaarden betingelser villkor',
  PRIVACYPOLICY_PREVIEW: 'datenschutz privacy confidentialite privacy privacidad privacy privatliv integritet',
  IMPRESSUM: 'impressum imprint mentions-legales note-legali aviso-legal colofon kolofon om-oss',
};

/**
 * The two extra keys have no row in `words`. `pagePaths` gives them the paths of CONTACTUS_PREVIEW
 * and AGB.
 */
export type PageKey = keyof typeof words | 'CONTACT_PREVIEW' | 'TERMOFUSE_PREVIEW';

/**
 * The comparison is exact, so "DE" is not supported. The cast is needed because `includes` on the
 * literal tuple would not accept an arbitrary string.
 */
export const isSupportedLanguage = (language: string): boolean => (languages as readonly string[]).includes(language);

/**
 * Path of the cart. It is always in the edition's default language, because the way back from a payment doesn't know
 * the customer's language.
 */
export const cartSlug = (edition: Edition): string => word('CART_PREVIEW', edition.languages[0]);

/** The paths of the program's pages behind "/app/". */
export function pagePaths(edition: Edition, language: string): Readonly<Record<PageKey, string>> {
  // So far, each key has just its own word. The cast already promises the two extra keys, which
  // are only added below.
  const paths = Object.fromEntries(
    Object.keys(words).map((key) => [key, word(key as keyof typeof words, language)]),
  ) as Record<PageKey, string>;
  // For NRA-BE in French, this is the Dutch "winkelwagen". The thank-you page becomes
  // "winkelwagen/merci", but the page for deleting a profile is "compte/supprimer-compte".
  const cart = cartSlug(edition);
  // The nested paths must come after the spread, because later properties replace earlier ones.
  return {
    ...paths,
    CART_PREVIEW: cart,
    CHECKOUT_PREVIEW: `${cart}/${paths.CHECKOUT_PREVIEW}`,
    THANKYOU_PREVIEW: `${cart}/${paths.THANKYOU_PREVIEW}`,
    THANKYOU_RATING: `${cart}/${paths.THANKYOU_RATING}`,
    DELETE_PROFILE: `${paths.ACCOUNT_PREVIEW}/${paths.DELETE_PROFILE}`,
    NEWSLETTER_UNSUBSCRIBE_PREVIEW: `${paths.ACCOUNT_PREVIEW}/${paths.NEWSLETTER_UNSUBSCRIBE_PREVIEW}`,
    CONTACT_PREVIEW: paths.CONTACTUS_PREVIEW,
    TERMOFUSE_PREVIEW: paths.AGB,
  };
}

/**
 * Each row needs one word per language, in the order of `languages`, or the words after a gap
 * shift to the wrong language. "fr" has index 2, which gives "panier" for the cart. The language
 * must be a supported one: otherwise the index is -1 and the result undefined, despite the
 * declared type.
 */
const word = (key: keyof typeof words, language: string): string =>
  words[key].split(' ')[languages.indexOf(language as (typeof languages)[number])]!;
