/**
 * Supplies ready-made German and English captions: the prompt picks the language, the length of
 * the photos' JSON picks one of four title and body pairs, and the result is returned as a fenced
 * JSON block.
 */
const captions = {
  de: [
    ['Ein Tag am Wasser', 'Der Wind war frisch, der Kaffee heiß, und niemand wollte nach Hause.'],
    ['Kleine Pause', 'Kurz die Füße hochlegen, bevor es weiterging.'],
    ['Unterwegs', 'Hinter jeder Biegung lag ein neuer Grund, noch einmal anzuhalten.'],
    ['So leuchten nur Ferien', 'Alles ein wenig bunter als sonst, und wir mittendrin.'],
  ],
  en: [
    ['A day by the water', 'The wind was fresh, the coffee hot, and nobody wanted to go home.'],
    ['A short rest', 'Feet up for a moment before we went on.'],
    ['On the road', 'Behind every bend lay another reason to stop once more.'],
    ['Holiday colours', 'Everything a little brighter than usual, and we were in the middle of it.'],
  ],
} as const;

/** Simulates a writing service without looking at the photos. The same photos always get the same caption. */
export function captionFor(prompt: string, photos: readonly unknown[]): string {
  const language = /Language: de/.test(prompt) ? 'de' : 'en';
  // No photos serialise to `[]`, whose length 2 gives 2 % 4 = 2, the third pair. Different photos
  // share a caption when their lengths leave the same remainder.
  const [title, body] = captions[language][JSON.stringify(photos).length % captions[language].length]!;
  return `\`\`\`json\n${JSON.stringify({ title, body })}\n\`\`\``;
}
