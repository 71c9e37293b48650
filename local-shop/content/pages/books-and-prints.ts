/*
 * Builds the content of the photo book, calendar and print pages as plain data, with each text
 * given as a pair of German first and English second. The block helpers run once, while the object
 * literal is evaluated on import, and their results land in each page's blocks list in the order
 * they are written. Product codes tie the blocks together: a selector starts from a code, a button
 * opens one, and a photo is named by such a code plus a running number, so PB-21-HC-3 belongs to
 * PB-21-HC. Nothing here keeps state or changes the pages after they are built.
 */
import { type Page, hero, split, grid, questions, live } from '../blocks';

/**
 * The satisfies clause checks each entry against Page but keeps books, calendars and prints as
 * known keys, where a Record annotation would accept any string as a key. Amounts in braces, such
 * as {0.25}, are written out in both languages, so a new price must be entered twice. The retro
 * packs bear out the promise that more costs less: 5.95 for 12 is about 0.50 each, 13.45 for 36
 * about 0.37. In prints, the hero button and the selector both name PR-10X15 and should change
 * together. The cards there without a title carry their heading inside words, as a # line ended by
 * \n.
 */
export const booksAndPrintsPages = {
  books: {
    title: ['Fotobuch gestalten', 'Design a photo book'],
    about: [
      'Hardcover, Softcover oder Ringbuch in vier Formaten. 16 bis 160 Seiten, gedruckt und gebunden in vier Werktagen.',
      'Hard cover, soft cover or ring binding in four formats. 16 to 160 pages, printed and bound in four working days.',
    ],
    blocks: [
      live('product_selector', 'PHOTOBOOK', 'PB-A4L-HC'),
      grid(
        3,
        ['Welcher Einband?', 'Which cover?'],
        [
          {
            photo: 'PB-21-HC-3',
            title: ['Hardcover', 'Hard cover'],
            words: [
              'Feste Pappe, matt kaschiert. Für Bücher, die oft in die Hand genommen werden.',
              'Rigid boards, matt laminated. For books that get picked up a lot.',
            ],
          },
          {
            photo: 'PB-A5L-SC-1',
            title: ['Softcover', 'Soft cover'],
            words: [
              'Leicht und biegsam, die Innenseiten des Umschlags sind mitbedruckt. Ideal zum Verschicken.',
              'Light and flexible, with the inside of the cover printed too. Ideal for posting.',
            ],
          },
          {
            photo: 'PB-A4L-RB-2',
            title: ['Ringbuch', 'Ring binding'],
            words: [
              'Bleibt von selbst offen liegen. Für Rezepte, Reisetagebücher und Kinderhände.',
              'Stays open by itself. For recipes, travel diaries and small hands.',
            ],
          },
        ],
      ),
      split(
        'PB-A4L-HC-2',
        ['Panoramen ohne Falz', 'Panoramas without a crease'],
        [
          'Auf Fotopapier öffnet sich das Buch ganz flach. Ein Bild darf dann über beide Seiten laufen, und der Horizont bleibt heil.',
          'On photo paper the book opens completely flat. A picture can run across both pages and the horizon stays in one piece.',
        ],
        [],
      ),
      questions(
        ['Gut zu wissen', 'Good to know'],
        [
          [
            ['Wie viele Fotos passen hinein?', 'How many photos fit in?'],
            [
              'Rechnen Sie mit zwei bis drei Bildern je Seite. 24 Seiten fassen also ein Wochenende, 60 Seiten einen langen Urlaub.',
              'Reckon on two or three pictures a page. So 24 pages hold a weekend, and 60 pages a long holiday.',
            ],
          ],
          [
            ['Kann ich später Seiten ergänzen?', 'Can I add pages later?'],
            [
              'Ja, in Schritten von vier Seiten, bis Sie bestellen. Der Buchrücken wächst mit, Ihr Titel bleibt darauf zentriert.',
              'Yes, four at a time, until you order. The spine grows with them and your title stays centred on it.',
            ],
          ],
          [
            ['Was kostet eine zusätzliche Seite?', 'What does an extra page cost?'],
            [
              'Zwischen {0.25} und {0.55}, je nach Format. Der Editor rechnet den Preis beim Gestalten mit. [Preisrechner](@prices)',
              'Between {0.25} and {0.55}, depending on the format. The editor keeps the price up to date while you design. [Price calculator](@prices)',
            ],
          ],
        ],
      ),
    ],
  },
  calendars: {
    title: ['Fotokalender gestalten', 'Design a photo calendar'],
    about: [
      'Wandkalender, Familienplaner und Jahreskalender mit Feiertagen und Ihren Geburtstagen. Start in jedem Monat.',
      'Wall calendars, family planners and year calendars with public holidays and your birthdays. Start in any month.',
    ],
    blocks: [
      live('product_selector', 'CALENDAR', 'WC-A3P'),
      grid(
        3,
        ['Drei Arten, ein Jahr aufzuhängen', 'Three ways to hang up a year'],
        [
          {
            photo: 'WC-A4P-1',
            title: ['Wandkalender', 'Wall calendar'],
            words: [
              'Ein Bild im Monat. A4 passt neben die Tür, A3 trägt eine ganze Wand.',
              'One picture a month. A4 fits beside the door, A3 carries a wall.',
            ],
          },
          {
            photo: 'FP-A3P-1',
            title: ['Familienplaner', 'Family planner'],
            words: [
              'Jeder bekommt eine Spalte. Am Kühlschrank klärt das vieles.',
              'Everyone gets a column. On the fridge, that settles a lot.',
            ],
          },
          {
            photo: 'YC-A2P-1',
            title: ['Jahreskalender', 'Year calendar'],
            words: [
              'Das ganze Jahr auf einen Blick, für Büro und Flur.',
              'The whole year at a glance, for the office or the hall.',
            ],
          },
        ],
      ),
      questions(
        ['Gut zu wissen', 'Good to know'],
        [
          [
            ['Muss der Kalender im Januar beginnen?', 'Does it have to start in January?'],
            [
              'Nein. Wählen Sie den ersten Monat beim Start; Schuljahr und Hochzeitsjahr gehen genauso.',
              'No. Pick the first month when you start; a school year or a wedding year works just as well.',
            ],
          ],
          [
            ['Welche Feiertage sind eingetragen?', 'Which holidays are included?'],
            [
              'Die des Landes, das Sie auswählen. Sie können jeden Eintrag ändern oder löschen.',
              'Those of the country you choose. You can change or delete every entry.',
            ],
          ],
          [
            ['Werden unsere Geburtstage gedruckt?', 'Will our birthdays be printed?'],
            [
              'Wenn Sie möchten: Tragen Sie sie beim Gestalten an ihrem Tag ein.',
              'If you like: write them on their day while you design.',
            ],
          ],
        ],
      ),
    ],
  },
  prints: {
    title: ['Fotoabzüge bestellen', 'Order photo prints'],
    about: [
      'Klassische Abzüge in drei Größen und Retro-Abzüge mit weißem Rand. Je mehr Bilder, desto günstiger.',
      'Classic prints in three sizes and retro prints with a white border. The more you order, the less each costs.',
    ],
    blocks: [
      hero(
        'hero-prints',
        ['Raus aus dem Handy.', 'Out of the phone.'],
        [
          'Abzüge ab {0.09}. Auf echtem Fotopapier, in zwei Werktagen entwickelt.',
          'Prints from {0.09}. On real photo paper, developed in two working days.',
        ],
        [{ text: ['Fotos auswählen', 'Choose photos'], open: 'PR-10X15' }],
      ),
      live('product_selector', 'PRINT', 'PR-10X15'),
      grid(
        3,
        ['Glänzend oder Seidenglanz?', 'Gloss or lustre?'],
        [
          {
            words: [
              '# Glänzend\nFarben leuchten stärker, Schwarz wird tiefer. Für Alben und Strandbilder.',
              '# Gloss\nColours glow, blacks go deeper. For albums and days at the beach.',
            ],
          },
          {
            words: [
              '# Seidenglanz\nFein strukturiert, kaum Spiegelung, unempfindlich gegen Finger. Für Rahmen und zum Herumreichen.',
              '# Lustre\nA fine texture with hardly any reflection, and it hides fingerprints. For frames and for passing round.',
            ],
          },
          {
            words: [
              '# Ränder\nHandyfotos sind etwas breiter als 10 × 15. Wir schneiden mittig, oder Sie schieben den Ausschnitt selbst.',
              '# Edges\nPhone photos are a little wider than 10 × 15. We crop from the middle, or you move the crop yourself.',
            ],
          },
        ],
      ),
      split(
        'RP-9X11-1',
        ['Mit Platz für ein Wort', 'With room for a word'],
        [
          'Retro-Abzüge haben unten einen breiten Rand. 12 Stück kosten {5.95}, 36 Stück {13.45}.',
          'Retro prints have a wide margin below. 12 cost {5.95}, 36 cost {13.45}.',
        ],
        [{ text: ['Retro-Abzüge auswählen', 'Choose retro prints'], open: 'RP-9X11' }],
      ),
    ],
  },
} satisfies Record<string, Page>;
