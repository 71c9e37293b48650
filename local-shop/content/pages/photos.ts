import { type Page, questions } from '../blocks';

/** The program has its own page for photos and only shows these questions, as help. */
export const photoPages = {
  photos: {
    title: ['Meine Fotos', 'My photos'],
    blocks: [
      questions(
        ['Fragen zu Meine Fotos', 'Questions about My photos'],
        [
          [
            ['Wie kommen Bilder vom Smartphone hierher?', 'How do pictures get here from my phone?'],
            [
              'Wählen Sie „Fotos hochladen“ und „Vom Smartphone“, und scannen Sie den Code mit der Handykamera.',
              'Choose “Upload photos” and “From your phone”, and scan the code with your phone’s camera.',
            ],
          ],
          [
            ['Manche Bilder sind doppelt da. Was nun?', 'Some pictures are here twice. What now?'],
            [
              'Lassen Sie sich nur die doppelten zeigen und alle überzähligen markieren. Ein Bild bleibt immer.',
              'Show only the doubles and mark all surplus ones. One picture always stays.',
            ],
          ],
          [
            [
              'Verschwinden Bilder aus meinen Büchern, wenn ich sie hier lösche?',
              'Do pictures vanish from my books when I delete them here?',
            ],
            [
              'Nein. Projekte behalten ihre Bilder, bestellte wie unfertige.',
              'No. Projects keep their pictures, ordered and unfinished ones alike.',
            ],
          ],
          [
            ['Wer sieht ein geteiltes Album?', 'Who can see a shared album?'],
            [
              'Nur, wer Ihre Einladung angenommen hat. Sie können jeden wieder ausladen.',
              'Only those who accepted your invitation. You can take it back at any time.',
            ],
          ],
        ],
      ),
    ],
  },
} satisfies Record<string, Page>;
