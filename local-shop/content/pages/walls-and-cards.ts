/*
 * Holds the written content of three shop pages, for wall pictures, cards and gifts, as plain data
 * without logic of its own. A page has a title, an introduction and an ordered list of blocks,
 * which the imported builder functions make from their arguments. Texts are pairs with German
 * first and English second, so swapping the two would show the wrong language. The order of the
 * blocks matters as well: `blockRecords` gives the first one heading level 1 and the later ones
 * level 2. Products and pictures appear only as codes and names, which are resolved when the
 * records are built.
 */
import { type Page, hero, split, grid, questions, live } from '../blocks';

/**
 * `satisfies` checks each page against `Page` but keeps the exact keys `walls`, `cards` and
 * `gifts`, which an annotation as a Record would widen to any string. A tile photo such as
 * `WP-CV-60X40-2` gets its alternative text through its name: `file` strips the `-2` and looks up
 * product `WP-CV-60X40`, so the part before the last hyphen has to be a product code. Sizes,
 * quantities and the number in `{4.9}` are typed out once per language, so change both together.
 * The pixel advice matches the format: 2400 / 60 and 1600 / 40 both give 40 pixels per centimetre.
 */
export const wallsAndCardsPages = {
  walls: {
    title: ['Wandbild gestalten', 'Design a wall picture'],
    about: [
      'Ihr Foto auf Leinwand oder hinter Acrylglas, 60 × 40 cm, quer oder hoch. Fertig zum Aufhängen.',
      'Your photo on canvas or behind acrylic, 60 × 40 cm, landscape or portrait. Ready to hang.',
    ],
    blocks: [
      live('product_selector', 'WALLART', 'WP-CV-60X40'),
      grid(
        2,
        ['Leinwand oder Acrylglas?', 'Canvas or acrylic?'],
        [
          {
            photo: 'WP-CV-60X40-2',
            title: ['Leinwand', 'Canvas'],
            words: [
              'Matt und warm, spiegelt nie. Das Bild läuft um die Kante, ein Rahmen ist nicht nötig. Wiegt kaum ein Kilo.',
              'Matt and warm, never reflects. The picture runs round the edge, so no frame is needed. Weighs barely a kilo.',
            ],
          },
          {
            photo: 'WP-AC-60X40-2',
            title: ['Acrylglas', 'Acrylic'],
            words: [
              'Kräftig und tief, mit polierten Kanten. Die Halterung hinter dem Bild lässt es vor der Wand schweben.',
              'Vivid and deep, with polished edges. The rail behind it makes the picture float off the wall.',
            ],
          },
        ],
      ),
      questions(
        ['Gut zu wissen', 'Good to know'],
        [
          [
            ['Wie groß muss mein Foto sein?', 'How large does my photo have to be?'],
            [
              'Für 60 × 40 cm genügen 2400 × 1600 Pixel. Das schafft jedes Handy der letzten zehn Jahre. Bilder aus Nachrichten-Apps sind oft verkleinert: Laden Sie lieber das Original hoch.',
              '2400 × 1600 pixels are enough for 60 × 40 cm. Any phone of the last ten years manages that. Pictures from messaging apps are often shrunk, so upload the original.',
            ],
          ],
          [
            ['Ist alles zum Aufhängen dabei?', 'Is everything included for hanging?'],
            [
              'Ja. Die Leinwand hängt an einem Nagel, das Acrylbild an zwei Schrauben. Dübel und Schrauben liegen bei.',
              'Yes. The canvas hangs on one nail, the acrylic on two screws. Plugs and screws are in the box.',
            ],
          ],
          [
            ['Wie ist das Acrylbild verpackt?', 'How is the acrylic packed?'],
            [
              'In einer gepolsterten Kiste. Sie kostet {4.9} zusätzlich zum Versand.',
              'In a padded crate, which costs {4.9} on top of postage.',
            ],
          ],
        ],
      ),
    ],
  },
  cards: {
    title: ['Karten gestalten', 'Design cards'],
    about: [
      'Klappkarten ab einem Stück und Postkarten im Set, mit passenden Umschlägen.',
      'Folded cards from a single one and postcards in sets, with envelopes to match.',
    ],
    blocks: [
      hero(
        'hero-cards',
        ['Kommt ihr?', 'Will you come?'],
        [
          'Einladen, danken, umziehen: Karten mit Ihren Bildern, in drei Werktagen gedruckt.',
          'Invite, thank, move house: cards with your own pictures, printed in three working days.',
        ],
        [{ text: ['Karte gestalten', 'Design a card'], open: 'CF-A6P', editor: 'PRO' }],
      ),
      live('product_selector', 'CARD', 'CF-A6P'),
      grid(2, undefined, [
        {
          photo: 'CF-A6P-2',
          title: ['Klappkarte', 'Folded card'],
          words: [
            'Vier Seiten, ab einem Stück. Ab zehn Karten wird jede günstiger.',
            'Four pages, from a single card. From ten, each one costs less.',
          ],
        },
        {
          photo: 'CP-A6L-1',
          title: ['Postkarten im Set', 'Postcard set'],
          words: [
            'Ein Motiv in 10 bis 2500 Karten. Die Umschläge in Weiß sind inklusive.',
            'One design on 10 to 2500 cards. White envelopes are included.',
          ],
        },
      ]),
      questions(
        ['Gut zu wissen', 'Good to know'],
        [
          [
            ['Kann ich jede Karte anders beschriften?', 'Can every card say something different?'],
            [
              'Im Set sind alle Karten gleich. Für verschiedene Texte kopieren Sie das Projekt und bestellen Klappkarten einzeln.',
              'Cards in a set are all the same. For different words, copy the project and order folded cards one by one.',
            ],
          ],
          [
            ['Welches Papier lässt sich gut beschreiben?', 'Which paper takes ink well?'],
            [
              'Der Büttenkarton. Füller und Fineliner trocknen darauf in Sekunden.',
              'The cotton board. Fountain pen and fineliner dry on it in seconds.',
            ],
          ],
        ],
      ),
    ],
  },
  gifts: {
    title: ['Fotogeschenke', 'Photo gifts'],
    about: ['Fototassen und Geschenkboxen für Fotobücher.', 'Photo mugs, and gift boxes for photo books.'],
    blocks: [
      live('product_selector', 'GIFT', 'MG-325'),
      split(
        'GB-21-1',
        ['Schon eingepackt', 'Already wrapped'],
        [
          'Die Box fasst Fotobücher bis 21 × 21 cm. Legen Sie sie einfach mit in den Warenkorb.',
          'The box holds photo books up to 21 × 21 cm. Just add it to your basket.',
        ],
        [{ text: ['Box in den Warenkorb', 'Add the box to the basket'], cart: 'GB-21' }],
      ),
    ],
  },
} satisfies Record<string, Page>;
