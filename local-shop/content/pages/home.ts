/*
 * Assembles three landing pages: a long one that introduces the shop to new visitors, a short one
 * that greets returning customers, and one for addresses that lead nowhere. Two blocks, the
 * working steps and the reprint promise, are built first as module constants and then placed by
 * reference in the visitor page, which keeps that long list readable. Everything is evaluated once
 * on import, from top to bottom. The pages point to others by short link names, some with a
 * product query attached, and to goods by product code.
 */
import { banner, carousel, type Page, collage, grid, hero, live, product, questions, split, strip } from '../blocks';

/**
 * This constant has to stand above homePages, because the object literal there reads it at once on
 * import; moved below, it would throw a ReferenceError. The undefined in second place stands for
 * the heading, which this grid does without. The range of two to five working days must cover the
 * times promised on the product pages: prints take two and books four, so both fall inside it. If
 * one of those grows past five, both languages here need the new figure. The baby book page uses
 * the same three icon names, in the same order, with other words.
 */
const steps = grid(8, undefined, [
  {
    icon: 'pick',
    title: ['Fotos holen', 'Bring your photos'],
    words: ['Vom Rechner, vom Handy oder aus Meine Fotos.', 'From this computer, your phone or My photos.'],
  },
  {
    icon: 'lay',
    title: ['Gestalten', 'Lay them out'],
    words: [
      'Selbst Seite für Seite, oder mit einem Vorschlag beginnen.',
      'Page by page yourself, or start from a suggestion.',
    ],
  },
  {
    icon: 'post',
    title: ['Wir drucken', 'We print'],
    words: [
      'In zwei bis fünf Werktagen geht das Paket auf die Reise.',
      'Your parcel leaves us in two to five working days.',
    ],
  },
]);

/**
 * Like the steps, this must be built before homePages reads it. The double asterisks mark the
 * opening question as bold within the text itself, so they have to stay in pairs in both
 * languages. The 30 days are a promise to customers and appear once per language; change them
 * together. The second argument is a list even for a single button, and the newsletter strip at
 * the end of the visitor page follows the same form, with an action and a hint in place of the
 * link.
 */
const promise = strip(
  [
    '**Nicht zufrieden?** Wir drucken neu oder geben das Geld zurück. Schreiben Sie uns innerhalb von 30 Tagen.',
    '**Not happy?** We reprint or refund. Write to us within 30 days.',
  ],
  [{ text: ['So geht das', 'How it works'], link: 'help' }],
);

/**
 * Braces can hold a name as well as an amount: {PHOTOBOOK} in the first hero names the product
 * group also given to the book selector, so no figure is fixed in that text. The delivery answer
 * adds up from parts, four working days to print and bind plus two on the road making six, and the
 * four repeats the books page. Collage entries are pairs of photo and link, in that order. The
 * links travelBook and recipeBook match page keys in the ideas files, so renaming a key means
 * changing them too. For the offers list, two undefined arguments keep the heading in fourth
 * place.
 */
export const homePages = {
  visitor: {
    title: ['Fotobücher, Kalender und Abzüge selbst gestalten', 'Design your own photo books, calendars and prints'],
    about: [
      'Fotobücher ab 16 Seiten, Kalender, Abzüge, Wandbilder und Karten: am Rechner gestalten, in wenigen Tagen gedruckt bei Ihnen.',
      'Photo books from 16 pages, calendars, prints, wall pictures and cards: designed on your computer, printed and delivered within days.',
    ],
    blocks: [
      hero(
        'hero-home',
        ['Sechs Wochen.\nEin Buch.', 'Six weeks.\nOne book.'],
        [
          'Fotobücher mit 16 bis 160 Seiten, ab {PHOTOBOOK}. Sie legen die Bilder, wir drucken und binden.',
          'Photo books with 16 to 160 pages, from {PHOTOBOOK}. You place the pictures, we print and bind them.',
        ],
        [{ text: ['Fotobuch gestalten', 'Design a photo book'], link: 'books' }],
      ),
      grid(4, undefined, [
        {
          photo: 'WC-A3P-1',
          link: 'calendars',
          title: ['Kalender', 'Calendars'],
          words: ['Beginnen in jedem Monat.', 'Start in any month.'],
          product: 'WC-A4P',
        },
        {
          photo: 'PR-10X15-1',
          link: 'prints',
          title: ['Abzüge', 'Prints'],
          words: ['Je mehr, desto günstiger.', 'The more, the cheaper.'],
          product: 'PR-10X15',
        },
        {
          photo: 'WP-CV-60X40-1',
          link: 'walls',
          title: ['Wandbilder', 'Wall pictures'],
          words: ['Auf Leinwand oder hinter Acrylglas.', 'On canvas or behind acrylic.'],
          product: 'WP-CV-60X40',
        },
        {
          photo: 'CF-A6P-1',
          link: 'cards',
          title: ['Karten', 'Cards'],
          words: ['Schon ab einer Karte.', 'From a single card.'],
          product: 'CF-A6P',
        },
      ]),
      steps,
      split(
        'PB-21-HC-1',
        ['Das Buch, das wir am häufigsten drucken', 'The book we print most'],
        [
          'Quadratisch, 21 × 21 cm. Hoch- und Querbilder kommen sich darin nicht in die Quere, und es passt in jedes Regal.',
          'Square, 21 × 21 cm. Upright and wide pictures never get in each other’s way, and it fits any shelf.',
        ],
        [{ text: ['Quadratisches Buch ansehen', 'See the square book'], link: 'books?product=PB-21-HC' }],
      ),
      split(
        'RP-9X11-2',
        ['Die Bilder sind auf dem Handy?', 'The pictures are on your phone?'],
        [
          'Holen Sie Fotos in Ihr Projekt, und scannen Sie dort den Code mit der Handykamera. Was Sie auf dem Handy antippen, erscheint hier, noch während Sie auswählen.',
          'Add photos to your project and scan the code there with your phone camera. What you tap on the phone appears here while you are still choosing.',
        ],
        [{ text: ['So geht das', 'How it works'], link: 'fromPhone', quiet: true }],
        'left',
      ),
      collage(
        ['Ein gutes Bild hat viele Plätze', 'A good picture has many places'],
        [
          ['hero-walls', 'walls'],
          ['CP-A6L-1', 'cards'],
          ['PB-A4L-RB-1', 'books'],
          ['hero-calendars', 'calendars'],
          ['PB-21-HC-1', 'books?product=PB-21-HC'],
          ['MG-325-1', 'gifts'],
        ],
      ),
      carousel('slide-up', [
        banner(
          'Hero-Half-Split',
          'book-travel',
          ['Reisebuch', 'Travel book'],
          ['Ein großes Bild, dann die kleinen.', 'One large picture, then the small ones.'],
          [{ text: ['Mehr dazu', 'Read more'], link: 'travelBook', quiet: true }],
        ),
        banner(
          'Hero-Half-Split',
          'book-recipes',
          ['Rezeptbuch', 'Recipe book'],
          ['Links das Bild, rechts das Rezept.', 'Picture left, recipe right.'],
          [{ text: ['Mehr dazu', 'Read more'], link: 'recipeBook', quiet: true }],
        ),
      ]),
      promise,
      questions(
        ['Vor der ersten Bestellung', 'Before your first order'],
        [
          [
            ['Muss ich mich anmelden, um loszulegen?', 'Do I have to log in to start?'],
            [
              'Nein. Ein Konto brauchen Sie erst, wenn Sie Ihr Projekt auf einem anderen Gerät weiterführen oder bestellen möchten.',
              'No. You need an account only to carry on with a project on another device, or to order.',
            ],
          ],
          [
            ['Reicht die Qualität meiner Handyfotos?', 'Are my phone photos good enough?'],
            [
              'Fast immer. Der Editor prüft jedes Bild in der Größe, in der Sie es setzen. Gelb heißt: geht noch. Rot heißt: besser kleiner setzen.',
              'Nearly always. The editor checks every picture at the size you place it. Yellow means it will still do. Red means make it smaller.',
            ],
          ],
          [
            ['Wann kommt mein Buch an?', 'When will my book arrive?'],
            [
              'In Deutschland meist nach sechs Werktagen: vier für Druck und Bindung, zwei für den Weg. [Alle Lieferzeiten](@delivery)',
              'In Germany usually after six working days: four to print and bind, two on the road. [All delivery times](@delivery)',
            ],
          ],
        ],
      ),
      strip(
        [
          '**Eine gute Idee im Monat.** Mehr schicken wir nicht.',
          '**One good idea a month.** We send no more than that.',
        ],
        [
          {
            text: ['Abonnieren', 'Subscribe'],
            action: 'NEWSLETTER_SUBSCRIBE_FIELD',
            hint: ['Ihre E-Mail-Adresse', 'Your email address'],
          },
        ],
      ),
    ],
  },
  customer: {
    title: ['Willkommen zurück', 'Welcome back'],
    about: ['Ihre Bestellungen, und was zu ihnen passt.', 'Your orders, and what goes with them.'],
    blocks: [
      hero(
        'hero-books',
        ['Willkommen zurück.', 'Welcome back.'],
        ['Was wird Ihr nächstes Buch?', 'What will your next book be?'],
        [
          { text: ['Neues Fotobuch', 'New photo book'], link: 'books' },
          { text: ['Weiter gestalten', 'Continue designing'], link: 'projects', quiet: true },
        ],
      ),
      grid(
        4,
        ['Passt zu jedem Buch', 'Goes with any book'],
        ['WC-A3P', 'WP-CV-60X40', 'PR-13X18', 'MG-325'].map(product),
      ),
      live('promo_list', undefined, undefined, ['Gerade günstiger', 'On offer now']),
    ],
  },
  missing: {
    title: ['Seite nicht gefunden', 'Page not found'],
    about: ['Diese Seite gibt es nicht oder nicht mehr.', 'This page does not exist, or no longer does.'],
    blocks: [
      hero(
        'RP-9X11-1',
        ['Diese Seite fehlt im Album', 'This page is missing from the album'],
        [
          'Vielleicht ist sie umgezogen, vielleicht war der Link nicht vollständig. Ihre Projekte sind davon nicht betroffen.',
          'It may have moved, or the link was incomplete. Your projects are not affected.',
        ],
        [
          { text: ['Zur Startseite', 'Back to the home page'], link: 'home' },
          { text: ['Hilfe öffnen', 'Open help'], link: 'help', quiet: true },
        ],
        { design: 'Hero-Half-Split', side: 'right' },
      ),
    ],
  },
} satisfies Record<string, Page>;
