/*
 * Describes four idea pages built around people and occasions: travel, weddings, a baby's first
 * year and presents for grandparents. Each page opens with a cover that starts a matching product,
 * gives layout advice in the middle, closes with another cover and hands the reader on to three
 * other ideas. Buttons come mostly from the shared start and more helpers, while customer quotes
 * are taken from the shared heard list. As in the other idea pages, the current and older block
 * helpers both feed the same blocks list, and all of it is computed once on import.
 */
import { banner, grid, voices, type Page } from '../../blocks';
import { cover, feature, side } from '../../older-blocks';
import { heard, more, next, start } from './shared';

/**
 * The wedding page reads heard by position, second quote first, so reordering that list changes
 * who is quoted here. The exclamation marks only satisfy the type checker: with fewer than three
 * entries, undefined would reach voices. Covers on the dark Petrol and Slate grounds also set a
 * white ink; the light ones leave it out. Page counts in the texts must be orderable, from 16 in
 * steps of four: 24 is 16 plus two steps, 32 is 16 plus four. The gift box button is written out
 * because it puts GB-21 in the basket instead of opening a project or page.
 */
export const journeyAndFamilyPages = {
  travelBook: {
    title: ['Ein Reisebuch gestalten', 'Make a travel book'],
    about: [
      'Große Landschaften, kleine Funde, eine Karte im Kopf: So wird aus 400 Urlaubsfotos ein Buch.',
      'Big landscapes, small finds, a map in your head: how 400 holiday photos become a book.',
    ],
    blocks: [
      cover(
        'Hero-Cover-L-5-v1',
        'fjord',
        ['Der Morgen, an dem das Wasser still war', 'The morning the water stood still'],
        [
          'Ein Reisebuch hält fest, was man in der Mediathek nie wiederfindet.',
          'A travel book keeps what you never find again on your phone.',
        ],
        [
          start('PB-A4L-HC', ['Reisebuch beginnen', 'Start a travel book']),
          more('ideas', ['Andere Ideen', 'Other ideas']),
        ],
        { ground: 'ffffff_Paper' },
      ),
      side('Block-L-1-v1', 'book-summit', {
        tag: ['Aufbau', 'The plan'],
        head: ['Ein großes Bild, dann die kleinen', 'One large picture, then the small ones'],
        words: [
          'Jede Etappe beginnt mit einer ganzen Seite. Danach dürfen Markt, Waffeln und Kieselsteine klein sein.',
          'Each stage opens with a full page. After that the market, the waffles and the pebbles can be small.',
        ],
        list: [
          [
            ['Reihenfolge', 'Order'],
            [
              'Nach der Zeit. Das Programm sortiert die Fotos danach, auch die von zwei Handys.',
              'By time. The program sorts the photos that way, even those of two phones.',
            ],
          ],
          [
            ['Worte', 'Words'],
            [
              'Ort und Tag genügen. Den Rest erzählen Sie beim Blättern.',
              'Place and day are enough. You tell the rest while turning the pages.',
            ],
          ],
        ],
      }),
      side('Block-R-1-v1', 'book-travel', {
        tag: ['Panoramen', 'Panoramas'],
        head: ['Über beide Seiten', 'Across both pages'],
        words: [
          'Auf Fotopapier liegt das Buch flach, und der Hafen bleibt in einem Stück.',
          'On photo paper the book lies flat and the harbour stays in one piece.',
        ],
        buttons: [more('books?product=PB-A4P-HC', ['Format ansehen', 'See the format'])],
      }),
      grid(
        2,
        ['Zwei Formate für unterwegs', 'Two formats for the road'],
        [{ product: 'PB-A4L-HC' }, { product: 'PB-A5L-SC' }],
      ),
      cover(
        'Hero-Cover-L4-v1',
        'camp',
        ['Nächster Halt: Ihre Fotos', 'Next stop: your photos'],
        ['40 Bilder reichen für 32 Seiten.', '40 pictures are enough for 32 pages.'],
        [start('PB-A4L-HC')],
        { ground: '23484f_Petrol', ink: 'ffffff_White' },
      ),
      next('yearBook', 'petBook', 'recipeBook'),
    ],
  },
  weddingBook: {
    title: ['Ein Hochzeitsbuch gestalten', 'Make a wedding book'],
    about: [
      'Vom Ja bis zum letzten Tanz, mit den Bildern aller Gäste.',
      'From the vows to the last dance, with the pictures of all your guests.',
    ],
    blocks: [
      cover(
        'Hero-Cover-L-1-v1',
        'couple',
        ['Und dann kam die Abendsonne', 'And then the evening sun came out'],
        [
          'Ein quadratisches Buch, in dem sich Hoch- und Querbilder vertragen.',
          'A square book in which upright and wide pictures get on.',
        ],
        [start('PB-21-HC', ['Hochzeitsbuch beginnen', 'Start a wedding book'])],
        {
          ground: 'f3ede6_Sand',
          small: ['17. August', '17 August'],
          tagline: [
            'Tipp: Ein Exemplar mehr bestellen. Jemand fragt immer.',
            'Tip: order one copy more. Somebody always asks.',
          ],
        },
      ),
      feature(
        'Block-C-21-v1',
        'table',
        ['Fünfzig Gäste, ein Album', 'Fifty guests, one album'],
        [
          'Teilen Sie ein Album, und alle legen ihre Bilder hinein.',
          'Share an album and everyone adds their pictures.',
        ],
        [more('photos', ['Album anlegen', 'Make an album'])],
        'ffffff_White',
      ),
      side('Block-L-3-v1', 'book-wedding', {
        tag: ['Ruhe', 'Calm'],
        head: ['Lieber eine Seite mehr', 'Better one page more'],
        words: [
          'Ringe, Rede, Torte: Jeder Augenblick bekommt seine Seite. Was dreimal fotografiert wurde, war wichtig.',
          'Rings, speech, cake: every moment gets its page. What was photographed three times mattered.',
        ],
        buttons: [more('books?product=PB-21-HC', ['Buch ansehen', 'See the book'])],
      }),
      voices(['Sie haben sich getraut', 'They said yes'], [heard[1]!, heard[0]!, heard[2]!]),
      cover(
        'Hero-Cover-R4-v1',
        'rings',
        ['Danke sagen', 'Say thank you'],
        [
          'Klappkarten mit Ihrem schönsten Bild, ab einer Karte.',
          'Folded cards with your best picture, from a single card.',
        ],
        [start('CF-A6P', ['Karte gestalten', 'Design a card'])],
        { ground: 'f3ede6_Sand' },
      ),
      next('babyBook', 'grandparents', 'travelBook'),
    ],
  },
  babyBook: {
    title: ['Das erste Jahr als Buch', 'The first year as a book'],
    about: [
      'Von der ersten Nacht bis zur ersten Kerze, Monat für Monat.',
      'From the first night to the first candle, month by month.',
    ],
    blocks: [
      cover(
        'Hero-Cover-R-1-v1',
        'bear',
        ['So klein war sie nie wieder', 'She was never that small again'],
        [
          'Ein Kapitel für jeden Monat. Den Rest übernimmt das Programm.',
          'A chapter for each month. The program does the rest.',
        ],
        [start('PB-21-HC', ['Babybuch beginnen', 'Start a baby book'])],
        {
          ground: 'eef3f5_Cloud',
          tagline: [
            'Gewicht, Größe und Uhrzeit passen gut auf die erste Seite.',
            'Weight, length and time of birth look good on the first page.',
          ],
        },
      ),
      side('Block-R-3-v1', 'book-baby', {
        tag: ['Design', 'Design'],
        head: ['Wolken, Sterne, viel Platz', 'Clouds, stars, plenty of room'],
        words: [
          'Das Design „Luna“ bringt Farben, Schrift und Formen mit. Ihre Bilder bleiben die Hauptsache.',
          'The design “Luna” brings colours, type and shapes. Your pictures stay what matters.',
        ],
        buttons: [more('books?product=PB-21-HC', ['Designs ansehen', 'See the designs'])],
      }),
      grid(8, undefined, [
        {
          icon: 'pick',
          title: ['Jeden Monat zehn', 'Ten a month'],
          words: ['Markieren Sie Ihre Lieblinge gleich beim Hochladen.', 'Mark your favourites while uploading.'],
        },
        {
          icon: 'lay',
          title: ['Am Geburtstag fertig', 'Done by the birthday'],
          words: ['Das Buch wächst mit, bis Sie es bestellen.', 'The book grows along until you order it.'],
        },
        {
          icon: 'post',
          title: ['Drei auf einmal', 'Three at once'],
          words: ['Die Großeltern wohnen selten nebenan.', 'Grandparents rarely live next door.'],
        },
      ]),
      cover(
        'Hero-Cover-L3-v1',
        'cake',
        ['Eine Kerze, ein Buch', 'One candle, one book'],
        ['24 Seiten genügen für den Anfang.', '24 pages are enough to begin with.'],
        [start('PB-21-HC')],
        { ground: '2b3a45_Slate', ink: 'ffffff_White' },
      ),
      next('grandparents', 'yearBook', 'weddingBook'),
    ],
  },
  grandparents: {
    title: ['Geschenke für Oma und Opa', 'Presents for the grandparents'],
    about: ['Bilder, die man ohne Passwort ansehen kann.', 'Pictures that can be seen without a password.'],
    blocks: [
      cover(
        'Hero-Cover-R-4-v1',
        'family',
        ['Sie haben schon alles. Außer diesem Bild.', 'They have everything. Except this picture.'],
        [
          'Ein Buch, ein Kalender, ein Bild an der Wand: kein Gerät, kein Kabel.',
          'A book, a calendar, a picture on the wall: no device, no cable.',
        ],
        [start('PB-A4L-HC', ['Buch beginnen', 'Start a book'])],
        { ground: 'fbf3ec_Peach' },
      ),
      grid(
        4,
        ['Kommt gut an', 'Always welcome'],
        [{ product: 'WC-A4P' }, { product: 'PB-A5L-SC' }, { product: 'WP-CV-60X40' }, { product: 'MG-325' }],
      ),
      banner(
        'Hero-Half-Split',
        'book-family',
        ['Mit großer Schrift', 'In large type'],
        [
          'Ab 14 Punkt liest es sich ohne Brille. Namen unter den Bildern helfen auch den Enkeln, später.',
          'From 14 points up it reads without glasses. Names under the pictures help the grandchildren, too, later on.',
        ],
        [],
        { side: 'left' },
      ),
      cover(
        'Hero-Cover-L5-v1',
        'cake',
        ['Schon verpackt', 'Already wrapped'],
        ['Die Geschenkbox fasst Bücher bis 21 × 21 cm.', 'The gift box holds books up to 21 × 21 cm.'],
        [{ text: ['Box in den Warenkorb', 'Add the box to the basket'], cart: 'GB-21' }],
        { ground: 'fbf3ec_Peach' },
      ),
      next('babyBook', 'recipeBook', 'weddingBook'),
    ],
  },
} satisfies Record<string, Page>;
