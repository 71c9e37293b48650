/*
 * Turns the marks of a drawn month into one SVG string. Each mark becomes a text, a line or a
 * rectangle according to its kind, and the parts are joined in the order of the marks, so later
 * ones cover earlier ones. Box lengths arrive in centimetres and are converted to points, while
 * font sizes are already in points and are only rounded.
 */
import { POINT, type Size } from '../../project';
import { escapeXml } from '../../stored/xml';
import { HALF_DIGIT, type Mark, type TextMark } from '../marks';

/** The SVG from which a month is printed. It can be made without a canvas. Lengths in points. */
export function marksSvg(marks: readonly Mark[], { width, height }: Size): string {
  const size = `${points(width)} ${points(height)}`;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${points(width)}" height="${points(height)}" viewBox="0 0 ${size}">` +
    `${marks.map(draw).join('')}</svg>`
  );
}

const points = (length: number): number => Math.round((length / POINT) * 1000) / 1000;

function draw(mark: Mark): string {
  const [x, y] = [points(mark.left), points(mark.top)];
  const [width, height] = [points(mark.width), points(mark.height)];
  if (mark.kind === 'text') return drawText(mark);
  if (mark.kind === 'line')
    return `<path d="M${x} ${y}l${width} ${height}" stroke="${escapeXml(mark.colour)}" stroke-width="${points(mark.lineWidth)}"/>`;
  const { fill = 'none', opacity = 1, stroke, lineWidth = 0, radius } = mark;
  return (
    `<rect x="${x}" y="${y}" width="${width}" height="${height}"${radius ? ` rx="${points(radius)}"` : ''}` +
    ` fill="${escapeXml(fill)}"${opacity < 1 ? ` opacity="${opacity}"` : ''}` +
    `${stroke ? ` stroke="${escapeXml(stroke)}" stroke-width="${points(lineWidth)}"` : ''}/>`
  );
}

const anchors = { left: 'start', center: 'middle', right: 'end' } as const;

function drawText({ text, face, size, colour, align, ...box }: TextMark): string {
  if (!text) return '';
  const x = box.left + (align === 'left' ? 0 : align === 'right' ? box.width : box.width / 2);
  // The middle of the box is converted before the shift is added, because `size` is already in
  // points. SVG places text by its baseline, which lies 0.35 of the font size below the middle: a
  // middle at 100 and a size of 10 give 103.5.
  const y = points(box.top + box.height / 2) + HALF_DIGIT * size;
  return (
    `<text x="${points(x)}" y="${Math.round(y * 1000) / 1000}" font-size="${Math.round(size * 1000) / 1000}"` +
    ` text-anchor="${anchors[align]}" font-family="${escapeXml(face)}" fill="${escapeXml(colour)}">${escapeXml(text)}</text>`
  );
}
