/*
 * Describes prices, delivery, help, contact and other services as page data, mixing fixed wording
 * with blocks that are requested by name through live. Calls run at load and their results sit in
 * each page's blocks array in reading order, so an introduction has to come before the form or
 * list it introduces. The imported delivery function and the page key delivery share a name
 * without clashing: an object key creates no variable, so the call inside that page still reaches
 * the import. Wording comes in German and English pairs, and amounts such as postage are left as
 * marks in braces instead of being typed as prices.
 */
import { type Page, grid, questions, text, split, live } from '../blocks';
import { delivery } from '../older-blocks';

export const servicePages = {
  prices: {
    title: ['Preise', 'Prices'],
    about: [
      'Was Fotobücher, Kalender, Abzüge, Wandbilder und Karten kosten, mit allen Seiten und Papieren.',
      'What photo books, calendars, prints, wall pictures and cards cost, with every page count and paper.',
    ],
    blocks: [
      live(
        'product_price_list',
        'PHOTOBOOK',
        'PB-A4L-HC',
        ['Was kostet das?', 'What does it cost?'],
        [
          'Wählen Sie Format, Seiten und Papier. Die Mehrwertsteuer ist im Preis enthalten.',
          'Choose format, pages and paper. Prices include VAT.',
        ],
      ),
      live('theme_selector', 'PHOTOBOOK', 'PB-21-HC', [
        'Ein Buch mit einer Vorlage beginnen',
        'Start a book from a design',
      ]),
      grid(
        3,
        ['So setzt sich der Preis zusammen', 'What makes up the price'],
        [
          {
            words: [
              '# Grundpreis\nEnthält den Einband, das Standardpapier und die Mindestseitenzahl.',
              '# Base price\nCovers the cover, the standard paper and the smallest page count.',
            ],
          },
          {
            words: [
              '# Zusätze\nWeitere Seiten und ein anderes Papier. Oben sehen Sie, was sie ausmachen, und der Editor rechnet beim Gestalten mit.',
              '# Extras\nMore pages and another paper. See above what they add; the editor keeps count while you design.',
            ],
          },
          {
            words: [
              '# Versand\nJe Paket, ab {postage}. Was in dasselbe Paket passt, kostet nur einen kleinen Aufschlag. [Versandkosten](@delivery)',
              '# Postage\nFor each parcel, from {postage}. What fits into the same one adds only a little. [Postage](@delivery)',
            ],
          },
        ],
      ),
      questions(undefined, [
        [
          ['Gibt es Mengenrabatt?', 'Is there a discount for larger orders?'],
          [
            'Bei Abzügen und Karten automatisch: Die Staffel gilt, sobald Sie die Menge erreichen. Ab zehn gleichen Büchern schreiben Sie uns für ein Angebot.',
            'On prints and cards it applies by itself as soon as you reach the quantity. For ten or more copies of a book, write to us for a quote.',
          ],
        ],
        [
          ['Kann ich einen Gutschein mit einer Aktion verbinden?', 'Can I combine a voucher with an offer?'],
          [
            'Meist gilt der Gutschein auf den Listenpreis. Im Warenkorb sehen Sie vor dem Bezahlen, was günstiger ist.',
            'Vouchers usually apply to the list price. The basket shows you which is cheaper before you pay.',
          ],
        ],
      ]),
    ],
  },
  delivery: {
    title: ['Lieferung und Versandkosten', 'Delivery and postage'],
    about: [
      'Lieferzeiten und Versandkosten für alle Länder, in die wir schicken.',
      'Delivery times and postage for every country we send to.',
    ],
    blocks: [
      text(
        ['Lieferung', 'Delivery'],
        [
          'Die Lieferzeit besteht aus zwei Teilen: der Zeit für Druck und Bindung und der Zeit unterwegs. Den genauen Tag zeigt der Warenkorb, sobald Ihre Adresse dort steht.',
          'Delivery takes two parts: the time to print and bind, and the time on the road. The basket shows the exact day as soon as it knows your address.',
        ],
      ),
      delivery(
        ['Bis wann ist es da?', 'When will it be there?'],
        ['Wählen Sie, was Sie bestellen möchten.', 'Choose what you want to order.'],
      ),
      grid(
        3,
        ['Druck und Bindung', 'Printing and binding'],
        [
          { words: ['# 2 Werktage\nAbzüge in allen Größen', '# 2 working days\nPrints in every size'] },
          { words: ['# 3 Werktage\nKalender, Karten und Tassen', '# 3 working days\nCalendars, cards and mugs'] },
          {
            words: [
              '# 4 bis 5 Werktage\nFotobücher und Wandbilder',
              '# 4 to 5 working days\nPhoto books and wall pictures',
            ],
          },
        ],
      ),
      grid(
        4,
        ['Versandkosten', 'Postage'],
        [
          {
            words: [
              '# Brief\nAbzüge, Karten, A4-Kalender, Softcover\n\n{postage LETTER}\n\nJedes weitere Stück {0.5}',
              '# Letter\nPrints, cards, A4 calendars, soft covers\n\n{postage LETTER}\n\nEach further item {0.5}',
            ],
          },
          {
            words: [
              '# Paket\nFotobücher, Tassen, Geschenkboxen\n\n{postage PARCEL}\n\nJedes weitere Stück {1}',
              '# Parcel\nPhoto books, mugs, gift boxes\n\n{postage PARCEL}\n\nEach further item {1}',
            ],
          },
          {
            words: [
              '# Flachpaket\nGroße Abzüge, A3- und A2-Kalender\n\n{postage ROLL}\n\nJedes weitere Stück {0.5}',
              '# Flat parcel\nLarge prints, A3 and A2 calendars\n\n{postage ROLL}\n\nEach further item {0.5}',
            ],
          },
          {
            words: [
              '# Sperrgut\nWandbilder, nur Standardversand\n\n{postage LARGE}\n\nJedes weitere Stück {2.5}',
              '# Bulky goods\nWall pictures, standard delivery only\n\n{postage LARGE}\n\nEach further item {2.5}',
            ],
          },
        ],
      ),
      questions(undefined, [
        [
          ['Kann ich meine Bestellung abholen?', 'Can I collect my order?'],
          [
            'Ja, in fünf Partnerläden in Deutschland und Österreich. In den meisten zahlen Sie dann nur den halben Versand. Im Warenkorb wählen Sie statt der Lieferadresse einen Laden.',
            'Yes, from five partner shops in Germany and Austria. At most of them you pay only half the postage. In the basket, pick a shop instead of a delivery address.',
          ],
        ],
        [
          ['Wo ist mein Paket?', 'Where is my parcel?'],
          [
            'Unter [Meine Bestellungen](@orders) steht der Link zur Sendungsverfolgung, sobald das Paket unser Haus verlassen hat.',
            '[My orders](@orders) has the tracking link as soon as the parcel has left us.',
          ],
        ],
        [
          ['Das Paket ist beschädigt angekommen.', 'The parcel arrived damaged.'],
          [
            'Machen Sie ein Foto von Paket und Inhalt und [schicken Sie es uns](@contact). Wir drucken am selben Tag neu, zurückschicken müssen Sie nichts.',
            'Take a photo of the parcel and its contents and [send it to us](@contact). We reprint the same day, and you don’t have to return anything.',
          ],
        ],
        [
          ['Fallen für die Schweiz Zollgebühren an?', 'Are there customs charges for the United Kingdom?'],
          [
            'Nein. Wir verzollen die Sendung und rechnen die Schweizer Mehrwertsteuer gleich im Warenkorb ab.',
            'No. We clear the parcel through customs and include UK VAT in the price you see in the basket.',
          ],
        ],
      ]),
    ],
  },
  help: {
    title: ['Hilfe', 'Help'],
    about: [
      'Antworten zu Fotos, Gestaltung, Bestellung und Reklamation.',
      'Answers about photos, designing, ordering and complaints.',
    ],
    blocks: [
      questions(
        ['Fotos', 'Photos'],
        [
          [
            ['Welche Dateien kann ich hochladen?', 'Which files can I upload?'],
            [
              'JPEG und HEIC, also auch die Originale vom iPhone. Auf einmal nehmen wir bis zu 800 MB.',
              'JPEG and HEIC, so iPhone originals work too. We take up to 800 MB in one go.',
            ],
          ],
          [
            ['Warum ist ein Bild gelb oder rot markiert?', 'Why is a picture marked yellow or red?'],
            [
              'Weil es für die Größe, in der es auf der Seite steht, wenige Pixel hat. Gelb druckt noch ordentlich, Rot wird sichtbar unscharf. Setzen Sie das Bild kleiner, oder laden Sie das Original hoch.',
              'Because it has few pixels for the size it has on the page. Yellow still prints well, red will look soft. Make the picture smaller, or upload the original.',
            ],
          ],
          [
            ['Sehen andere meine Fotos?', 'Can others see my photos?'],
            [
              'Nur wenn Sie ein Projekt oder Album teilen. Sie können die Freigabe jederzeit beenden.',
              'Only if you share a project or an album. You can stop sharing at any time.',
            ],
          ],
        ],
      ),
      questions(
        ['Gestalten', 'Designing'],
        [
          [
            ['Wird mein Projekt gespeichert?', 'Is my project saved?'],
            [
              'Speichern Sie über die Schaltfläche oben. Angemeldet finden Sie das Projekt auf jedem Gerät unter Meine Projekte.',
              'Save with the button at the top. Once you are logged in, you find the project under My projects on any device.',
            ],
          ],
          [
            ['Wie nah darf Text an den Rand?', 'How close to the edge can text go?'],
            [
              'Bleiben Sie einen halben Zentimeter innerhalb der roten Linie. Dort wird geschnitten, mit ein bis zwei Millimetern Spiel.',
              'Stay half a centimetre inside the red line. That is where we cut, give or take a millimetre or two.',
            ],
          ],
          [
            ['Kann ich das Format nachträglich ändern?', 'Can I change the format later?'],
            [
              'In verwandte Formate ja: Öffnen Sie unter Meine Projekte das Menü des Projekts und wählen Sie ein anderes Produkt. Das Original bleibt erhalten.',
              'To related formats, yes: open the project’s menu under My projects and choose another product. The original stays as it is.',
            ],
          ],
        ],
      ),
      questions(
        ['Bestellen und reklamieren', 'Ordering and complaints'],
        [
          [
            ['Wie kann ich bezahlen?', 'How can I pay?'],
            [
              'Mit Karte, per Rechnung, per Vorkasse oder beim Abholen im Laden.',
              'By card, on invoice, in advance, or in the shop when you collect.',
            ],
          ],
          [
            ['Kann ich eine Bestellung noch ändern?', 'Can I still change an order?'],
            [
              'Bis zum Druckbeginn können Sie sie [stornieren](@cancel). Das Projekt bleibt erhalten: ändern, neu bestellen, fertig.',
              'Until printing starts you can [cancel it](@cancel). The project stays: change it, order again, done.',
            ],
          ],
          [
            ['Mir gefällt das Ergebnis nicht.', 'I don’t like the result.'],
            [
              '[Schreiben Sie uns](@contact) innerhalb von 30 Tagen, am besten mit einem Foto. Liegt es am Druck, drucken wir neu. Liegt es an der Gestaltung, finden wir einen Weg.',
              '[Write to us](@contact) within 30 days, ideally with a photo. If it is the printing, we reprint. If it is the design, we will find a way.',
            ],
          ],
        ],
      ),
      text(
        ['Nichts dabei?', 'Not here?'],
        [
          'Schreiben Sie uns. Wir antworten werktags innerhalb eines Tages.',
          'Write to us. We answer within a working day.',
        ],
      ),
      live('omq'),
    ],
  },
  contact: {
    title: ['Kontakt', 'Contact'],
    about: [
      'Schreiben Sie uns, wir antworten werktags innerhalb eines Tages.',
      'Write to us, we answer within a working day.',
    ],
    blocks: [
      text(
        ['Schreiben Sie uns', 'Write to us'],
        [
          'Werktags antworten wir innerhalb eines Tages. Geht es um eine Bestellung, hilft uns die Bestellnummer. Bei einem Druckfehler hängen Sie bitte ein Foto an.',
          'We answer within a working day. If it is about an order, the order number helps. For a printing fault, please attach a photo.',
        ],
      ),
      live('contact_form'),
      grid(
        3,
        ['Oder so', 'Or like this'],
        [
          {
            words: [
              '# Telefon\n+49 431 000000\n\nMontag bis Freitag, 9 bis 17 Uhr',
              '# Phone\n+49 431 000000\n\nMonday to Friday, 9 am to 5 pm',
            ],
          },
          {
            words: [
              '# E-Mail\n[hallo@example.com](mailto:hallo@example.com)',
              '# Email\n[hallo@example.com](mailto:hallo@example.com)',
            ],
          },
          {
            words: [
              '# Schneller geht es oft hier\n- [Hilfe](@help)\n- [Lieferzeiten](@delivery)\n- [Meine Bestellungen](@orders)',
              '# Often quicker\n- [Help](@help)\n- [Delivery times](@delivery)\n- [My orders](@orders)',
            ],
          },
        ],
      ),
    ],
  },
  software: {
    title: ['Das Programm für Ihren Rechner', 'The program for your computer'],
    about: ['Gestalten, ohne dass eine Seite laden muss.', 'Design without waiting for a page to load.'],
    blocks: [
      text(
        ['Das Programm für Ihren Rechner', 'The program for your computer'],
        [
          'Sie benutzen es gerade: den ganzen Shop mit allen Editoren in einem Fenster. Ihre Projekte finden Sie nach dem Anmelden auf jedem Gerät wieder.',
          'You are using it right now: the whole shop with all its editors in one window. Log in and you will find your projects on any device.',
        ],
      ),
    ],
  },
  cancel: {
    title: ['Bestellung stornieren', 'Cancel an order'],
    about: ['Bestellung vor dem Druck stornieren.', 'Cancel an order before it is printed.'],
    blocks: [
      text(
        ['Bestellung stornieren', 'Cancel an order'],
        [
          'Solange der Druck nicht begonnen hat, geht das kostenlos. Die Bestellnummer steht in der Bestätigung und unter [Meine Bestellungen](@orders).',
          'Free of charge as long as printing has not started. The order number is in your confirmation and under [My orders](@orders).',
        ],
      ),
      live('cancellation_form'),
    ],
  },
  friends: {
    title: ['Freunde einladen', 'Invite friends'],
    about: ['Ihr eigener Link zum Weitergeben.', 'A link of your own to pass on.'],
    blocks: [
      split(
        'hero-books',
        ['Gute Bücher sprechen sich herum', 'Word of good books gets round'],
        [
          'Holen Sie sich Ihren eigenen Link und geben Sie ihn weiter. Ohne Konto legen Sie dabei gleich eins an.',
          'Get a link of your own and pass it on. If you have no account yet, you create one on the way.',
        ],
        [{ text: ['Meinen Link holen', 'Get my link'], action: 'REFERRAL' }],
      ),
    ],
  },
} satisfies Record<string, Page>;
