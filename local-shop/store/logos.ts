import { existsSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { editions } from '#editions/editions';
import type { Product } from '../catalogue/products/product';
import { productNamed } from '../catalogue/products/products';
import type { DataFiles } from '../storage/files';
import { emptyPicture } from './places';

/** Pixels a centimetre, and where the logo stands: this wide with a margin of its own, so far from the lower edge. */
const [density, widthCm, marginCm, edgeCm] = [60, 2.4, 0.2, 1.2];

/**
 * What lies in the folder of logos. A product's are as large as its page and see-through: the brand stands small at the
 * foot of the last page and of the back cover, while the front belongs to the customer. So does what has only a front.
 */
export async function logoFile(path: string, files: DataFiles): Promise<string | undefined> {
  const [, oemCode, name = ''] = /^logos\/([^/]+)\/([^/]+)$/.exec(path) ?? [];
  const edition = editions.find((each) => each.oemCode === oemCode);
  if (!edition) return undefined;
  const brand = edition.brand.toLowerCase();
  const drawing = fileURLToPath(new URL(`pictures/cms-resource/logo-${brand}.svg`, import.meta.url));
  if (name === 'big_logo.svg') return drawing;

  const [, code = '', side] = /^(.+)_(front|back)(?:cover|page)logo\.png$/.exec(name) ?? [];
  const product = productNamed(code);
  if (!product) return undefined;
  if (side === 'front' || product.pages[0] === 1) return emptyPicture;
  const page = `resized/logos/${brand}-${code}.png`;
  if (!existsSync(files.path(page))) await files.write(page, await pageWith(drawing, product));
  return files.path(page);
}

async function pageWith(drawing: string, { size }: Product): Promise<Buffer> {
  const [width, height] = size.map((side) => Math.round(side * density)) as [number, number];
  const margin = marginCm * density;
  const { default: sharp } = await import('sharp');
  // On a white label, so that it can be read on a dark cover too.
  const logo = await sharp(drawing, { density: 300 })
    .resize(widthCm * density)
    .flatten({ background: '#fff' })
    .extend({ left: margin, right: margin, top: margin / 2, bottom: margin / 2, background: '#fff' })
    .toBuffer({ resolveWithObject: true });
  const left = Math.round((width - logo.info.width) / 2);
  const top = height - Math.round(edgeCm * density) - logo.info.height;
  return sharp({ create: { width, height, channels: 4, background: { r: 0, g: 0, b: 0, alpha: 0 } } })
    .composite([{ input: logo.data, left, top }])
    .png()
    .toBuffer();
}
