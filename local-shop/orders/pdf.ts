/** A line of text on a page. `x` and `y` are in points from the left and from the top. */
export interface PrintedText {
  readonly text: string;
  readonly x: number;
  readonly y: number;
  readonly size?: number;
  readonly isBold?: boolean;
  /** Aligns the text to the right, so that it ends at `x`. */
  readonly isRight?: boolean;
}

const [width, height] = [595, 842];

/** A one-page A4 document of plain text. Characters outside Western Europe are left out. */
export function pdf(texts: readonly PrintedText[]): Buffer {
  const content = texts.map(({ text, x, y, size = 10, isBold, isRight }) => {
    const left = isRight ? x - widthOf(text, size) : x;
    const escaped = text.replace(/[\\()]/g, '\\$&').replaceAll('€', '\\200');
    return `BT /F${isBold ? 2 : 1} ${size} Tf ${left.toFixed(1)} ${height - y} Td (${escaped}) Tj ET`;
  });
  const font = (name: string) => `<< /Type /Font /Subtype /Type1 /BaseFont /${name} /Encoding /WinAnsiEncoding >>`;
  const stream = Buffer.from(content.join('\n').replace(/[^ -~\n\xa0-\xff]/g, ''), 'latin1');
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${width} ${height}] /Contents 4 0 R
      /Resources << /Font << /F1 5 0 R /F2 6 0 R >> >> >>`,
    `<< /Length ${stream.length} >>\nstream\n${stream.toString('latin1')}\nendstream`,
    font('Helvetica'),
    font('Helvetica-Bold'),
  ];
  let document = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = document.length;
    document += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return place;
  });
  const table = places.map((place) => `${String(place).padStart(10, '0')} 00000 n \n`).join('');
  const size = objects.length + 1;
  const end = `xref\n0 ${size}\n0000000000 65535 f \n${table}trailer << /Size ${size} /Root 1 0 R >>\nstartxref\n`;
  return Buffer.from(`${document}${end}${document.length}\n%%EOF\n`, 'latin1');
}

/**
 * Approximate width of a text. Precise enough for amounts, because all digits have the same width, and points and
 * commas half of it.
 */
const widthOf = (text: string, size: number): number =>
  text.split('').reduce((sum, character) => sum + (/[.,\s]/.test(character) ? 0.278 : 0.556), 0) * size;
