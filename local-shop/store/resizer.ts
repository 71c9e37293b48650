import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { stat } from 'node:fs/promises';
import { extname } from 'node:path';
import type { FormatEnum } from 'sharp';
import type { DataFiles } from '../storage/files';
import type { PictureAddress } from './addresses';

const formats: readonly (keyof FormatEnum)[] = ['webp', 'jpeg', 'png', 'gif'];

/** Makes smaller copies of pictures, each once. */
export class Resizer {
  private readonly underway = new Map<string, Promise<string>>();

  constructor(private readonly files: DataFiles) {}

  /** The file that holds the copy. A picture that can't be read as one comes back as it is. */
  async copyOf(file: string, address: PictureAddress): Promise<string> {
    if (extname(file) === '.svg' && !address.filters.length) return file;
    const { mtimeMs, size } = await stat(file);
    const wanted = JSON.stringify([file, mtimeMs, size, address.width, address.height, address.filters]);
    const name = createHash('sha256').update(wanted).digest('hex');
    const format = formatOf(address, file);
    const copy = this.files.path(`resized/${name.slice(0, 2)}/${name}.${format}`);
    if (existsSync(copy)) return copy;
    const known = this.underway.get(copy);
    if (known) return known;
    const work = this.resize(file, address, format, copy).finally(() => this.underway.delete(copy));
    this.underway.set(copy, work);
    return work;
  }

  private async resize(file: string, address: PictureAddress, format: keyof FormatEnum, copy: string): Promise<string> {
    // Loaded only now: at the start of the program, all copies are there already.
    const { default: sharp } = await import('sharp');
    const { width, height, filters } = address;
    // Turns the photo as the camera noted it, because the copy doesn't contain that note.
    let picture = sharp(file, { failOn: 'none' }).autoOrient();
    for (const { name, value } of filters) {
      if (name === 'rotate') picture = picture.rotate(Number(value) || 0);
      if (name === 'grayscale') picture = picture.grayscale();
      if (name === 'blur') picture = picture.blur(Math.min(100, Math.max(0.3, parseFloat(value) || 1)));
    }
    if (width || height)
      picture = picture.resize(width || null, height || null, { fit: 'inside', withoutEnlargement: true });
    const quality = Number(filters.find((filter) => filter.name === 'quality')?.value) || 82;
    try {
      await this.files.write(
        copy.slice(this.files.folder.length + 1),
        await picture.toFormat(format, { quality }).toBuffer(),
      );
      return copy;
    } catch {
      return file;
    }
  }
}

function formatOf({ filters }: PictureAddress, file: string): keyof FormatEnum {
  const asked = filters.find((filter) => filter.name === 'format')?.value.replace('jpg', 'jpeg');
  const own = extname(file).slice(1).toLowerCase().replace('jpg', 'jpeg').replace('svg', 'png');
  return formats.find((format) => format === asked) ?? formats.find((format) => format === own) ?? 'jpeg';
}
