/*
 * Supplies the text and buttons for three moments around an order: an empty basket, the thanks
 * after ordering and the request to rate. Each page is led by a hero without a photo, centred,
 * with a main button first and a quiet one second; the basket page adds a grid of present ideas.
 * The data is built once on import and holds no order details itself, only a %d in the texts where
 * an order number belongs.
 */
import { type Page, hero, grid, product } from '../blocks';

/**
 * The leading undefined in each hero holds the photo's position, so the heading and the later
 * arguments stay in place. Both languages of a sub text need their single %d, or one of them would
 * show no order number. Array map calls product with the index and the whole array after the code,
 * so a second parameter added to product would receive 0, 1, 2 and 3 here. Buttons differ by their
 * key: link names a page, while action names something to run, as REFERRAL does on the rating
 * page.
 */
export const cartPages = {
  cart: {
    title: ['Warenkorb', 'Basket'],
    about: ['Ihr Warenkorb.', 'Your basket.'],
    blocks: [
      hero(
        undefined,
        ['Noch nichts drin', 'Nothing here yet'],
        [
          'Was Sie gestalten und in den Warenkorb legen, wartet hier auf Sie.',
          'Whatever you design and add to the basket will wait for you here.',
        ],
        [
          { text: ['Fotobuch gestalten', 'Design a photo book'], link: 'books' },
          { text: ['Meine Projekte öffnen', 'Open my projects'], link: 'projects', quiet: true },
        ],
        { design: 'Hero-Half-Split', side: 'center' },
      ),
      grid(
        4,
        ['Beliebt zum Verschenken', 'Popular as presents'],
        ['PB-21-HC', 'WC-A4P', 'WP-CV-60X40', 'MG-325'].map(product),
      ),
    ],
  },
  thanks: {
    title: ['Danke für Ihre Bestellung', 'Thank you for your order'],
    about: ['Ihre Bestellung ist eingegangen.', 'We have received your order.'],
    blocks: [
      hero(
        undefined,
        ['Danke!', 'Thank you!'],
        [
          'Die Bestätigung ist per E-Mail unterwegs. Sobald Ihr Paket das Haus verlässt, schicken wir Ihnen den Link zur Sendungsverfolgung.',
          'A confirmation is on its way by email. As soon as your parcel leaves us, we will send you the tracking link.',
        ],
        [
          { text: ['Bestellung ansehen', 'View your order'], link: 'orders' },
          { text: ['Zur Startseite', 'Back to the home page'], link: 'home', quiet: true },
        ],
        { design: 'Hero-Half-Split', side: 'center', sub: ['Ihre Bestellnummer ist %d.', 'Your order number is %d.'] },
      ),
    ],
  },
  rate: {
    title: ['Bewerten Sie uns', 'Rate us'],
    about: ['Erzählen Sie anderen von Ihrer Bestellung.', 'Tell others about your order.'],
    blocks: [
      hero(
        undefined,
        ['Das freut uns.', 'That makes our day.'],
        [
          'Mögen Sie das auch anderen sagen? Es dauert eine Minute und hilft uns sehr.',
          'Would you tell others, too? It takes a minute and helps us a lot.',
        ],
        [
          { text: ['Meinen Link holen', 'Get my link'], action: 'REFERRAL' },
          { text: ['Zur Startseite', 'Back to the home page'], link: 'home', quiet: true },
        ],
        {
          design: 'Hero-Half-Split',
          side: 'center',
          sub: ['Danke für Ihre Bewertung zur Bestellung %d.', 'Thank you for rating order %d.'],
        },
      ),
    ],
  },
} satisfies Record<string, Page>;
