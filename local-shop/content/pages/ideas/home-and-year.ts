/*
 * Describes three idea pages, for recipe books, yearbooks and pet books, each of which moves from
 * a mood picture to a product. A page opens with a cover whose button starts a project, continues
 * with advice or examples, offers a last cover and ends with three further ideas. The blocks come
 * from two modules, current and older ones, and are mixed freely in one list. The shared helpers
 * keep the buttons uniform: start takes a product code, more takes a link, and next takes the keys
 * of other idea pages.
 */
import { banner, grid, questions, type Page } from '../../blocks';
import { cover, feature, side } from '../../older-blocks';
import { more, next, start } from './shared';

/**
 * Arguments to next are keys of pages here or in the journeys file, and no page lists itself; a
 * renamed key has to be followed in both files. Design names are not spelled evenly, as
 * Hero-Cover-L-3-V1 and Hero-Cover-R3-v1 show, so copy them exactly instead of tidying them. A
 * cover's ground joins a hex colour and a name with an underscore, while the cat banner takes a
 * plain #ffffff. The label of start may be left out, as in the yearbook's film block. Ten dishes
 * follow from the layout: picture left and recipe right use two pages each, so 20 pages hold ten.
 */
export const homeAndYearPages = {
  recipeBook: {
    title: ['Ein Rezeptbuch gestalten', 'Make a recipe book'],
    about: [
      'Familienrezepte mit Bild, in einem Ringbuch, das offen liegen bleibt.',
      'Family recipes with pictures, in a ring-bound book that stays open.',
    ],
    blocks: [
      cover(
        'Hero-Cover-L-3-V1',
        'waffles',
        ['Das Rezept kennt nur Oma', 'Only Grandma knows the recipe'],
        ['Schreiben Sie es auf, solange sie danebensteht.', 'Write it down while she is standing beside you.'],
        [start('PB-A4L-RB', ['Rezeptbuch beginnen', 'Start a recipe book'])],
        { ground: 'fdf6e8_Butter' },
      ),
      banner(
        'Hero-Half-Rounded',
        'book-recipes',
        ['Links das Bild, rechts das Rezept', 'Picture left, recipe right'],
        [
          'Mehr Regeln braucht es nicht. Das Ringbuch lässt sich umschlagen und bleibt neben dem Herd offen.',
          'That is all the rules you need. The ring-bound book folds right round and stays open beside the stove.',
        ],
        [more('books?product=PB-A4L-RB', ['Ringbuch ansehen', 'See the ring-bound book'])],
        {
          side: 'right',
          tagline: [
            '20 Seiten, also zehn Gerichte, sind im Preis enthalten.',
            '20 pages, so ten dishes, are included in the price.',
          ],
        },
      ),
      questions(
        ['Aus der Küche gefragt', 'Asked in the kitchen'],
        [
          [
            ['Wie viel Text passt auf eine Seite?', 'How much text fits on a page?'],
            [
              'Zwölf Zutaten und zehn Zeilen, in einer Schrift, die man auch im Stehen liest.',
              'Twelve ingredients and ten lines, in type you can read standing up.',
            ],
          ],
          [
            ['Überlebt das Papier Tomatensoße?', 'Will the paper survive tomato sauce?'],
            [
              'Seidenmatt lässt sich abwischen, wenn man schnell ist. Matt behält die Erinnerung.',
              'Silk can be wiped if you are quick. Matt keeps the memory.',
            ],
          ],
        ],
      ),
      cover(
        'Hero-Cover-R3-v1',
        'cupcakes',
        ['Und zum Nachtisch', 'And for dessert'],
        ['Postkarten mit Ihrem besten Rezept, zum Mitgeben.', 'Postcards with your best recipe, to take home.'],
        [start('CP-A6L', ['Postkarten gestalten', 'Design postcards'])],
        { ground: 'fdf6e8_Butter' },
      ),
      next('grandparents', 'travelBook', 'yearBook'),
    ],
  },
  yearBook: {
    title: ['Ein Jahrbuch gestalten', 'Make a yearbook'],
    about: [
      'Zwölf Monate auf 40 Seiten, und im nächsten Jahr steht ein zweites daneben.',
      'Twelve months on 40 pages, and next year a second one stands beside it.',
    ],
    blocks: [
      cover(
        'Hero-Cover-R-3-V1',
        ['spring', 'summer', 'autumn', 'winter'],
        ['Derselbe Baum, ein ganzes Jahr', 'The same tree, a whole year'],
        [
          'Ein Bild je Monat vom selben Ort macht aus Fotos eine Geschichte.',
          'One picture a month from the same spot turns photos into a story.',
        ],
        [start('PB-21-HC', ['Jahrbuch beginnen', 'Start a yearbook'])],
        { ground: 'f2f5ec_Leaf' },
      ),
      side('Block-L-1-v1', 'book-year', {
        film: 'pages-turn',
        tag: ['Ansehen', 'Watch'],
        head: ['Erst blättern, dann bestellen', 'Turn the pages before you order'],
        words: [
          'So sieht ein Buch aus, das in zwei Stunden entstanden ist.',
          'This is what two hours of work look like.',
        ],
        buttons: [start('PB-21-HC')],
      }),
      feature(
        'Block-C-22-v1',
        'beach',
        ['Auch ein leerer Strand ist ein Bild', 'An empty beach is a picture, too'],
        ['Zwischen vollen Seiten tut eine ruhige gut.', 'Between full pages a quiet one does good.'],
      ),
      grid(
        2,
        ['Das Jahr auch an der Wand', 'The year on the wall, too'],
        [{ product: 'WC-A4P' }, { product: 'YC-A2P' }],
      ),
      cover(
        'Hero-Cover-L1-v1',
        'snow',
        ['Der Februar fehlt noch?', 'February is still missing?'],
        [
          'Laden Sie die Bilder vom Handy, solange Sie hier sind.',
          'Bring the pictures over from your phone while you are here.',
        ],
        [more('fromPhone', ['So geht das', 'How it works'])],
        { ground: 'eef3f5_Cloud' },
      ),
      next('travelBook', 'petBook', 'babyBook'),
    ],
  },
  petBook: {
    title: ['Ein Buch über Ihr Tier', 'A book about your pet'],
    about: ['Für Hunde, Katzen und alle, die nie stillhalten.', 'For dogs, cats and everyone who never holds still.'],
    blocks: [
      cover(
        'Hero-Cover-L-4-v1',
        'dog',
        ['Er wartet auf den Ball. Sie auf das Foto.', 'He is waiting for the ball. You for the photo.'],
        ['Von zwanzig Bildern ist eins scharf. Das reicht.', 'One picture in twenty is sharp. That will do.'],
        [start('PB-A5L-SC', ['Tierbuch beginnen', 'Start a pet book'])],
        { ground: 'ffffff_White' },
      ),
      side('Block-L-1-v1', 'book-pets', {
        tag: ['Serien', 'Series'],
        head: ['Einmal groß, zweimal klein', 'One large, two small'],
        words: [
          'Legen Sie Bilder aus derselben Minute auf eine Seite: Das beste groß, die anderen als Daumenkino.',
          'Put pictures of the same minute on one page: the best one large, the others as a flick book.',
        ],
        buttons: [more('books?product=PB-A5L-SC', ['Softcover ansehen', 'See the soft cover'])],
      }),
      banner(
        'Hero-Full-Screen',
        'cat',
        ['Stillhalten? Kann sie.', 'Holding still? She can.'],
        ['Sie kann es zwölf Monate lang, im Kalender.', 'She can do it for twelve months, in a calendar.'],
        [start('WC-A4P', ['Kalender gestalten', 'Design a calendar'])],
        { side: 'right', ground: '#ffffff' },
      ),
      cover(
        'Hero-Cover-R1-v1',
        'rabbits',
        ['Auch als Tasse', 'On a mug as well'],
        ['Spülmaschinenfest, anders als die Originale.', 'Dishwasher safe, unlike the originals.'],
        [start('MG-325', ['Tasse gestalten', 'Design a mug'])],
        { ground: 'f2f5ec_Leaf' },
      ),
      next('yearBook', 'recipeBook', 'grandparents'),
    ],
  },
} satisfies Record<string, Page>;
