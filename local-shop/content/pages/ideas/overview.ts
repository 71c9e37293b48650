/*
 * Builds the ideas page and three related pages as plain data: each entry pairs a title and
 * description with an ordered array of blocks. The block builders run once, when the module loads,
 * and the array order is the order in which the blocks are handed on. Wording is written as pairs,
 * German first and English second, so a change to one half needs the same change in the other.
 * Buttons come mostly from the start and more helpers, while the idea tiles and reader quotes come
 * from the shared module, so an edit there changes the ideas page without touching this code.
 */
import { banner, carousel, grid, live, questions, strip, voices, type Page } from '../../blocks';
import { bar, feature, letter, phone } from '../../older-blocks';
import { heard, ideas, more, start } from './shared';

/**
 * The satisfies clause checks each entry against Page yet keeps the exact keys in the type. Link
 * names are not checked that way: 'fromPhone' and 'ideas', passed to more, are plain strings that
 * match keys here, so rename both together. Spreading Object.values(ideas) gives seven tiles in
 * declaration order, and the handwritten one makes eight; the texts that say seven must follow if
 * an idea is added. The winter deadline is repeated in the description, the bar and the closing
 * strip, in both languages. In live('promo_list', undefined, undefined, ...) the undefined values
 * hold two positions so that the heading lands in the fourth.
 */
export const ideaPages = {
  ideas: {
    title: ['Ideen für Ihr Fotobuch', 'Ideas for your photo book'],
    about: [
      'Sieben Bücher, die man gern in die Hand nimmt, und wie sie entstehen.',
      'Seven books that people like to pick up, and how they are made.',
    ],
    blocks: [
      carousel('fade', [
        banner(
          'Hero-Full-Screen',
          'harbour',
          ['Wohin mit den Bildern?', 'What to do with all the pictures?'],
          ['Sieben Ideen, jede in einem Nachmittag gemacht.', 'Seven ideas, each made in an afternoon.'],
          [more('travelBook', ['Zum Reisebuch', 'See the travel book'])],
          { ground: '#ffffff' },
        ),
        banner(
          'Hero-Full-Card',
          'couple',
          ['Der Tag, an dem alle da waren', 'The day everyone was there'],
          ['Ein Buch für Sie, eins für jedes Elternpaar.', 'A book for you, and one for each set of parents.'],
          [more('weddingBook', ['Zum Hochzeitsbuch', 'See the wedding book'])],
          { side: 'right', ground: '#fbf9f6' },
        ),
        banner(
          'Hero-Full-Overlay',
          'spring',
          ['Ein Baum, vier Jahreszeiten', 'One tree, four seasons'],
          ['Zwölf Monate auf 40 Seiten.', 'Twelve months on 40 pages.'],
          [more('yearBook', ['Zum Jahrbuch', 'See the yearbook'])],
          { ground: '#f2f5ec' },
        ),
      ]),
      grid(
        '4D',
        ['Wofür ist Ihr Buch?', 'What is your book for?'],
        [
          ...Object.values(ideas),
          {
            title: ['Etwas anderes', 'Something else'],
            words: [
              'Dann beginnen Sie mit leeren Seiten. [Format wählen](@books)',
              'Then start with empty pages. [Choose a format](@books)',
            ],
          },
        ],
      ),
      voices(['Aus der Post', 'From our letters'], heard),
      letter(
        'book-year',
        ['Einmal im Monat eine gute Idee', 'One good idea a month'],
        [
          'Neue Formate, Angebote und ein Tipp, der wirklich hilft. Abbestellen geht mit einem Klick.',
          'New formats, offers and one tip that really helps. Unsubscribe with a click.',
        ],
        ['Abonnieren', 'Subscribe'],
      ),
      strip(
        [
          '**Noch unsicher?** Laden Sie erst einmal Fotos hoch. Ein Vorschlag kostet nichts.',
          '**Not sure yet?** Upload some photos first. A suggestion costs nothing.',
        ],
        [more('fromPhone', ['So kommen sie her', 'How they get here'])],
        'Strip-Wide-Close',
      ),
    ],
  },
  winter: {
    title: ['Winterangebot', 'Winter offer'],
    about: [
      'Bis 31. Januar: Fotobücher, Kalender und Leinwand günstiger.',
      'Until 31 January: photo books, calendars and canvas for less.',
    ],
    blocks: [
      bar(
        ['Noch bis 31. Januar', 'Until 31 January'],
        ['24 zusätzliche Seiten gratis mit dem Code **SEITEN24**', '24 extra pages free with the code **SEITEN24**'],
        [more('books', ['Einlösen', 'Use it'])],
        { ground: '23484f_Petrol', ink: 'ffffff_White' },
      ),
      banner(
        'Hero-Full-Card',
        'snow',
        ['Draußen kalt, drinnen Fotobuch', 'Cold outside, photo book inside'],
        ['Der Januar hat lange Abende. Machen Sie etwas daraus.', 'January has long evenings. Make something of them.'],
        [start('PB-A4L-HC')],
        { side: 'right', ground: '#ffffff' },
      ),
      live('promo_list', undefined, undefined, ['Jetzt günstiger', 'For less now']),
      feature(
        'Block-C-21D-v1',
        'fjord',
        ['Im Sommer waren Sie hier', 'In summer you were here'],
        ['Im Februar sieht man sich die Bilder am liebsten an.', 'February is the best time to look at the pictures.'],
        [start('PB-A4L-HC'), more('ideas', ['Ideen ansehen', 'See the ideas'])],
        'ffffff_White',
      ),
      live('product_price_list', 'PHOTOBOOK', 'PB-21-HC', ['Was kostet Ihr Buch?', 'What will your book cost?']),
      strip(
        ['Die Preise gelten für Bestellungen bis zum 31. Januar.', 'These prices are for orders until 31 January.'],
        [],
        'Strip-Narrow',
      ),
    ],
  },
  fromPhone: {
    title: ['Fotos vom Smartphone holen', 'Bring photos from your phone'],
    about: [
      'Code scannen, Bilder antippen, fertig. Ohne App und ohne Kabel.',
      'Scan a code, tap your pictures, done. No app and no cable.',
    ],
    blocks: [
      banner(
        'Hero-Full-Overlay',
        'family',
        ['Die besten Bilder stecken im Handy', 'The best pictures are in your phone'],
        ['In zwei Minuten sind sie hier.', 'In two minutes they are here.'],
        [{ text: ['Meine Fotos öffnen', 'Open My photos'], link: 'photos' }],
        { ground: '#fbf3ec' },
      ),
      phone(
        ['harbour', 'pages-turn', 'family'],
        ['Vom Smartphone auf die Seite', 'From your phone to the page'],
        [
          'Was Sie dort antippen, erscheint hier, noch während Sie auswählen.',
          'What you tap there appears here while you are still choosing.',
        ],
      ),
      grid(8, undefined, [
        {
          icon: 'pick',
          title: ['1. Code scannen', '1. Scan the code'],
          words: [
            'Er steht unter Meine Fotos, die Handykamera genügt.',
            'You find it under My photos; your phone’s camera will do.',
          ],
        },
        {
          icon: 'lay',
          title: ['2. Bilder antippen', '2. Tap your pictures'],
          words: ['So viele Sie mögen, auch ganze Tage.', 'As many as you like, whole days included.'],
        },
        {
          icon: 'post',
          title: ['3. Hier weitermachen', '3. Carry on here'],
          words: ['Die Fotos liegen schon da, nach Tagen geordnet.', 'The photos are already here, sorted by day.'],
        },
      ]),
      banner(
        'Hero-Half-Split',
        'cat',
        ['Oder gleich von diesem Rechner', 'Or straight from this computer'],
        ['Wählen Sie bis zu 800 MB auf einmal.', 'Choose up to 800 MB in one go.'],
        [{ text: ['Fotos hochladen', 'Upload photos'], action: 'UPLOAD_PHOTOS' }],
      ),
    ],
  },
  complaint: {
    title: ['Etwas stimmt nicht?', 'Something wrong?'],
    about: ['Schicken Sie uns ein Foto, wir drucken neu.', 'Send us a photo and we will reprint.'],
    blocks: [
      questions(
        ['Etwas stimmt nicht?', 'Something wrong?'],
        [
          [
            ['Was brauchen wir von Ihnen?', 'What do we need from you?'],
            [
              'Die Bestellnummer und ein Foto vom Fehler. Zurückschicken müssen Sie nichts.',
              'The order number and a photo of the fault. You don’t have to return anything.',
            ],
          ],
          [
            ['Wie schnell geht es?', 'How quickly?'],
            [
              'Wir antworten in einem Werktag und drucken am selben Tag neu.',
              'We answer within a working day and reprint the same day.',
            ],
          ],
        ],
      ),
      live('omq_form'),
    ],
  },
} satisfies Record<string, Page>;
