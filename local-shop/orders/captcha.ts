import { randomInt } from 'node:crypto';

/**
 * The lines of each character, as points "xy" on a grid with 3 columns and 5 rows. They are drawn without any text,
 * which a program could read.
 */
const strokes: Readonly<Record<string, readonly string[]>> = {
  A: ['041024', '0323'],
  E: ['20000424', '0212'],
  F: ['200004', '0212'],
  H: ['0004', '2024', '0222'],
  K: ['0004', '200224'],
  L: ['000424'],
  M: ['0400122024'],
  N: ['04002420'],
  T: ['0020', '1014'],
  V: ['001420'],
  W: ['0004122420'],
  X: ['0024', '2004'],
  Y: ['001220', '1214'],
  Z: ['00200424'],
  4: ['100323', '1214'],
  7: ['002014'],
};

const [columnPx, rowPx] = [9, 7];

export function newCharacters(): string {
  const characters = Object.keys(strokes);
  return Array.from({ length: 5 }, () => characters[randomInt(characters.length)]).join('');
}

/** Draws the characters as one path with uneven lines, in which the strokes of all characters are mixed. */
export function drawCharacters(text: string): string {
  const uneven = (px: number) => (px + randomInt(-16, 17) / 10).toFixed(1);
  const lines = text.split('').flatMap((character, index) => {
    const [left, top, slant] = [12 + index * 33 + randomInt(5), 12 + randomInt(8), randomInt(-12, 13) / 10];
    return strokes[character]!.map((stroke) => {
      const points = stroke.match(/../g)!.map(([column, row]) => {
        const [x, y] = [Number(column) * columnPx + Number(row) * slant, Number(row) * rowPx];
        return `${uneven(left + x)} ${uneven(top + y)}`;
      });
      return { path: `M${points.join('L')}`, place: randomInt(1000) };
    });
  });
  const path = lines.toSorted((one, other) => one.place - other.place).map(({ path: line }) => line);
  const noise = [1, 2].map(() => `<path d="M0 ${randomInt(60)}Q90 ${randomInt(60)} 180 ${randomInt(60)}"/>`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 180 60" width="180" height="60"><rect width="180" height="60" fill="#eef1f5"/>
    <path d="${path.join('')}" fill="none" stroke="#33415c" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round"/>
    <g fill="none" stroke="#8593ab" stroke-width="2">${noise.join('')}</g></svg>`;
}
