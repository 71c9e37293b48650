/*
 * Holds the shop's legal wording as page data, with no logic beyond the calls that wrap it in
 * blocks when the module loads. The longer pages follow one pattern: a text block carries the
 * heading and a short introduction, then a questions block carries the clauses. The legal notice
 * needs no clauses and is a single text block. Every wording is a German and English pair, and
 * both halves must state the same terms. The {brand} marks sit in ordinary quoted strings, so
 * JavaScript leaves them as they are, and whatever code reads these pages has to fill them in.
 */
import { type Page, questions, text } from '../blocks';

/**
 * The first argument of questions is undefined because the text block above already gives the
 * heading; { open: true } goes third, after the entries. Clause numbers in the terms are typed
 * into both titles, so a clause inserted after 2 means renumbering 3 to 8 in each language. The 14
 * days appear twice with separate meanings, once for paying invoices and once for returning goods,
 * so do not change them as one value. Postal address and managing director are repeated within the
 * pages, and each email link holds its address as label and as target, in both languages. Escaped
 * line breaks separate headings, paragraphs and list items.
 */
export const legalPages = {
  terms: {
    title: ['Allgemeine Geschäftsbedingungen', 'Terms and conditions'],
    about: ['Die Bedingungen, zu denen wir für Sie drucken.', 'The terms on which we print for you.'],
    blocks: [
      text(
        ['Allgemeine Geschäftsbedingungen', 'Terms and conditions'],
        [
          'Stand: 1. November 2026. Diese Bedingungen gelten für alle Bestellungen in diesem Shop. Verbraucherrechte, die das Gesetz Ihnen gibt, bleiben unberührt.',
          'As of 1 November 2026. These terms apply to every order in this shop. Your statutory rights as a consumer are not affected.',
        ],
      ),
      questions(
        undefined,
        [
          [
            ['1. Vertragspartner und Vertragsschluss', '1. Who you are dealing with, and when'],
            [
              'Ihr Vertragspartner ist die {brand} Fotolabor GmbH, Kiel. Mit „Zahlungspflichtig bestellen“ geben Sie ein verbindliches Angebot ab. Der Vertrag kommt zustande, wenn wir die Bestellung per E-Mail bestätigen.',
              'Your contract is with {brand} Fotolabor GmbH, Kiel. By choosing “Order and pay” you make a binding offer. The contract is made when we confirm the order by email.',
            ],
          ],
          [
            ['2. Preise, Versand und Zahlung', '2. Prices, postage and payment'],
            [
              'Alle Preise enthalten die Mehrwertsteuer des Ziellandes. Versandkosten kommen hinzu und stehen vor dem Bestellen im Warenkorb. Rechnungen sind innerhalb von 14 Tagen zu zahlen. Bei Vorkasse beginnen wir mit dem Druck, sobald das Geld eingegangen ist.',
              'All prices include the VAT of the country we deliver to. Postage is added and shown in the basket before you order. Invoices are due within 14 days. If you pay in advance, we start printing once the money has arrived.',
            ],
          ],
          [
            ['3. Ihre Bilder und Texte', '3. Your pictures and words'],
            [
              'Sie behalten alle Rechte an Ihren Inhalten und erlauben uns, sie zu speichern und zu vervielfältigen, soweit es für Ihre Bestellung nötig ist. Sie versichern, dass Sie die Inhalte verwenden dürfen und dass die abgebildeten Personen einverstanden sind. Strafbare Inhalte drucken wir nicht.',
              'You keep all rights to your content and allow us to store and copy it as far as your order requires. You confirm that you may use the content and that the people shown agree. We do not print illegal content.',
            ],
          ],
          [
            ['4. Lieferung', '4. Delivery'],
            [
              'Die voraussichtliche Lieferzeit steht im Warenkorb und in der Bestellbestätigung. Verzögert sich eine Lieferung, melden wir uns. Die Gefahr geht auf Sie über, wenn Sie die Ware erhalten.',
              'The expected delivery time is shown in the basket and in the order confirmation. If a delivery is late, we let you know. Risk passes to you when you receive the goods.',
            ],
          ],
          [
            ['5. Widerruf', '5. Right of withdrawal'],
            [
              'Für Produkte, die nach Ihren Angaben gefertigt werden, also alles mit Ihren Fotos, besteht kein Widerrufsrecht. Nicht personalisierte Ware wie die Geschenkbox können Sie innerhalb von 14 Tagen ohne Angabe von Gründen zurückgeben.',
              'There is no right of withdrawal for products made to your own design, which means everything with your photos. Goods that are not personalised, such as the gift box, can be returned within 14 days without giving a reason.',
            ],
          ],
          [
            ['6. Mängel', '6. Faults'],
            [
              'Ist ein Produkt mangelhaft, drucken wir neu. Gelingt das nicht, können Sie den Preis mindern oder vom Vertrag zurücktreten. Leichte Farbabweichungen zwischen Bildschirm und Druck sowie ein Schnittspiel von zwei Millimetern sind kein Mangel.',
              'If a product is faulty, we reprint it. If that fails, you can ask for a lower price or cancel the contract. Slight differences in colour between screen and print, and a cutting tolerance of two millimetres, are not faults.',
            ],
          ],
          [
            ['7. Haftung', '7. Liability'],
            [
              'Wir haften unbeschränkt für Vorsatz und grobe Fahrlässigkeit sowie für Schäden an Leben, Körper und Gesundheit. Bei leichter Fahrlässigkeit haften wir nur für die Verletzung wesentlicher Pflichten und nur für den typischen, vorhersehbaren Schaden. Behalten Sie immer eine eigene Kopie Ihrer Fotos.',
              'We are fully liable for intent and gross negligence and for injury to life, body and health. For slight negligence we are liable only for breaches of essential duties and only for typical, foreseeable damage. Always keep your own copy of your photos.',
            ],
          ],
          [
            ['8. Recht und Streitbeilegung', '8. Law and disputes'],
            [
              'Es gilt deutsches Recht, soweit Ihnen dadurch kein zwingender Schutz Ihres Wohnsitzlandes entgeht. An Schlichtungsverfahren vor einer Verbraucherschlichtungsstelle nehmen wir nicht teil.',
              'German law applies, as far as it does not take away mandatory protection in your home country. We do not take part in consumer arbitration.',
            ],
          ],
        ],
        { open: true },
      ),
    ],
  },
  specialTerms: {
    title: ['Sonderbedingungen', 'Special conditions'],
    about: ['Was beim Teilen und Einladen gilt.', 'What holds for sharing and inviting.'],
    blocks: [
      text(
        ['Sonderbedingungen', 'Special conditions'],
        ['Was beim Teilen und Einladen gilt.', 'What holds for sharing and inviting.'],
      ),
      questions(
        undefined,
        [
          [
            ['Freunde einladen', 'Inviting friends'],
            [
              'Ihr Link ist für Menschen, die Sie kennen. Massenmails und Werbung in Ihrem Namen sind nicht erlaubt. Sie können jederzeit austreten.',
              'Your link is for people you know. Mass mail and advertising in your name are not allowed. You can leave at any time.',
            ],
          ],
          [
            ['Alben und Projekte teilen', 'Sharing albums and projects'],
            [
              'Teilen Sie nur Bilder, mit denen die Abgebildeten einverstanden sind. Wer eingeladen ist, sieht Ihre E-Mail-Adresse.',
              'Share only pictures that the people in them agree to. Those you invite see your email address.',
            ],
          ],
        ],
        { open: true },
      ),
    ],
  },
  privacy: {
    title: ['Datenschutz', 'Privacy'],
    about: ['Welche Daten wir speichern, wofür und wie lange.', 'What data we store, what for and for how long.'],
    blocks: [
      text(
        ['Datenschutz', 'Privacy'],
        [
          'Ihre Fotos gehören Ihnen. Wir brauchen sie, um zu drucken, was Sie gestalten, und für nichts sonst.',
          'Your photos are yours. We need them to print what you design, and for nothing else.',
        ],
      ),
      questions(
        undefined,
        [
          [
            ['Wer ist verantwortlich?', 'Who is responsible?'],
            [
              '{brand} Fotolabor GmbH, Am Speicher 7, 24103 Kiel. Fragen zum Datenschutz: [datenschutz@example.com](mailto:datenschutz@example.com)',
              '{brand} Fotolabor GmbH, Am Speicher 7, 24103 Kiel, Germany. Privacy questions: [datenschutz@example.com](mailto:datenschutz@example.com)',
            ],
          ],
          [
            ['Welche Daten speichern wir?', 'What do we store?'],
            [
              '- Konto: Name, E-Mail-Adresse, verschlüsseltes Passwort\n- Bestellung: Anschrift, Telefonnummer, Produkte, Zahlungsart\n- Fotos und Projekte, mit den Aufnahmedaten aus der Bilddatei\n- Technische Protokolle mit IP-Adresse, sieben Tage lang',
              '- Account: name, email address, encrypted password\n- Order: address, phone number, products, method of payment\n- Photos and projects, with the date and time stored in the picture file\n- Technical logs with IP address, for seven days',
            ],
          ],
          [
            ['Wofür und auf welcher Grundlage?', 'What for, and on what basis?'],
            [
              'Konto, Fotos und Bestellung verarbeiten wir, um den Vertrag mit Ihnen zu erfüllen (Art. 6 Abs. 1 b DSGVO). Den Newsletter schicken wir nur mit Ihrer Einwilligung (Art. 6 Abs. 1 a). Protokolle schützen unsere Systeme (Art. 6 Abs. 1 f).',
              'We process account, photos and orders to fulfil our contract with you (Art. 6(1)(b) GDPR). We send the newsletter only with your consent (Art. 6(1)(a)). Logs protect our systems (Art. 6(1)(f)).',
            ],
          ],
          [
            ['Wer bekommt Daten?', 'Who receives data?'],
            [
              'Der Paketdienst erhält Ihre Anschrift, der Zahlungsdienst die Angaben zur Zahlung, der Partnerladen bei Abholung Ihren Namen. Alle arbeiten in der EU und dürfen die Daten nur dafür verwenden.',
              'The carrier receives your address, the payment provider your payment details, and the partner shop your name if you collect. All of them work in the EU and may use the data for nothing else.',
            ],
          ],
          [
            ['Wann löschen wir?', 'When do we delete?'],
            [
              'Fotos und Projekte löschen wir, wenn Sie sie oder Ihr Konto löschen. Rechnungen müssen wir zehn Jahre aufbewahren.',
              'We delete photos and projects when you delete them or your account. The law makes us keep invoices for ten years.',
            ],
          ],
          [
            ['Ihre Rechte', 'Your rights'],
            [
              'Sie können Auskunft, Berichtigung, Löschung, Einschränkung und eine Kopie Ihrer Daten verlangen, der Verarbeitung widersprechen und Einwilligungen widerrufen. Beschwerden nimmt jede Datenschutzaufsicht entgegen, für uns zuständig ist die von Schleswig-Holstein.',
              'You can ask for access, correction, deletion, restriction and a copy of your data, object to processing and withdraw consent. Any data protection authority takes complaints; ours is that of Schleswig-Holstein.',
            ],
          ],
        ],
        { open: true },
      ),
    ],
  },
  imprint: {
    title: ['Impressum', 'Legal notice'],
    about: ['Anbieterkennzeichnung.', 'Who runs this shop.'],
    blocks: [
      text(
        ['Impressum', 'Legal notice'],
        [
          '**{brand} Fotolabor GmbH**\n\nAm Speicher 7, 24103 Kiel, Deutschland\n\nTelefon: +49 431 000000\n\nE-Mail: [hallo@example.com](mailto:hallo@example.com)\n\n# Vertretung und Register\nGeschäftsführung: Henrike Sand\n\nRegistergericht Kiel, HRB 00000\n\nUSt-IdNr.: DE000000000\n\n# Verantwortlich für den Inhalt\nHenrike Sand, Anschrift wie oben\n\n# Hinweis\nDieser Shop ist eine Vorführung. Firma, Personen und Preise sind erfunden, Bestellungen werden nicht ausgeführt.',
          '**{brand} Fotolabor GmbH**\n\nAm Speicher 7, 24103 Kiel, Germany\n\nPhone: +49 431 000000\n\nEmail: [hallo@example.com](mailto:hallo@example.com)\n\n# Management and register\nManaging director: Henrike Sand\n\nRegister court Kiel, HRB 00000\n\nVAT ID: DE000000000\n\n# Responsible for the content\nHenrike Sand, address as above\n\n# Please note\nThis shop is a demonstration. Company, people and prices are made up, and orders are not carried out.',
        ],
      ),
    ],
  },
} satisfies Record<string, Page>;
