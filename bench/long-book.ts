import { readFileSync } from 'node:fs';
import { ask } from '#local-shop/testing';
import type { Program } from '../e2e/harness';

/** Product code of the long book. */
export const longBook = 'PB-A4L-HC';

/** Stores a demo book whose pages are repeated up to 100. Returns the address of its first picture. */
export async function storeBook({ shop }: Program, albumCode: string, token: string): Promise<string> {
  const demo = readFileSync(new URL('../local-shop/demo/projects/norwegen.xml', import.meta.url), 'utf8');
  const [, start, inner, end] = /^(.*?<layout[^>]*>)(.*)(<\/layout>.*)$/s.exec(demo)!;
  const pages = inner!.split(/(?=<page[\s>])/);
  const long = Array.from({ length: 100 }, (_, index) => pages[index % pages.length]).join('');
  const albumXml = Buffer.from(start! + long + end!).toString('base64');
  const photos = [...new Set(demo.match(/PHOTO_[\w-]+\.\w+/g))].join(',');
  const book = { albumCode, pid: longBook, albumName: 'Bench', projectImages: photos, numberOfPages: 100 };
  await ask(shop, 'album/save', { ...book, albumXml }, token);
  const { images } = await ask(shop, 'album/imagesbyids', { ids: photos }, token);
  const [photo] = images as { Image: string; albumCode: string }[];
  return `${shop.url}/resizer/fit-in/1000x1000/el-normal/${photo!.albumCode}/${photo!.Image}`;
}
