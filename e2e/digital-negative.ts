import sharp from 'sharp';

/** The order of the bytes in a number: the file's first two letters tell it. */
export type ByteOrder = 'II' | 'MM';

interface Negative {
  readonly order: ByteOrder;
  /** As the camera was held: 6 is a quarter turn. */
  readonly orientation: number;
  /** "2024:08:17 13:55:40" */
  readonly takenAt: string;
  /** The finished picture that most cameras add, lying as the sensor does. */
  readonly finished?: Buffer;
}

type Tag = readonly [number: number, type: 2 | 3 | 4, value: string | readonly number[]];

/** A camera's raw file: a small picture, what the sensor saw, and the finished picture where there is one. */
export async function digitalNegative({ order, orientation, takenAt, finished }: Negative): Promise<Buffer> {
  const isBig = order === 'MM';
  const u16 = (value: number): Buffer => numbers(2, [value], isBig);
  const u32 = (value: number): Buffer => numbers(4, [value], isBig);
  const blocks = [Buffer.from(order), u16(42), u32(0)];
  let end = 8;
  const place = (...bytes: readonly Buffer[]): number => {
    const block = Buffer.concat(bytes);
    const start = end;
    blocks.push(block, Buffer.alloc(block.length % 2));
    end += block.length + (block.length % 2);
    return start;
  };
  const directory = (...tags: readonly Tag[]): number => {
    const rows = tags.map(([number, type, value]) => {
      const bytes = typeof value === 'string' ? Buffer.from(`${value}\0`) : numbers(type === 3 ? 2 : 4, value, isBig);
      const isShort = bytes.length <= 4;
      const held = isShort ? Buffer.concat([bytes, Buffer.alloc(4 - bytes.length)]) : u32(place(bytes));
      return Buffer.concat([
        u16(number),
        u16(type),
        u32(typeof value === 'string' ? bytes.length : value.length),
        held,
      ]);
    });
    return place(u16(rows.length), ...rows, u32(0));
  };
  const picture = (width: number, height: number, compression: number, light: number, bytes: Buffer): Tag[] => [
    [256, 4, [width]],
    [257, 4, [height]],
    [259, 3, [compression]],
    [262, 3, [light]],
    [273, 4, [place(bytes)]],
    [279, 4, [bytes.length]],
  ];

  const small = await sharp({ create: { width: 160, height: 120, channels: 3, background: '#789' } })
    .jpeg()
    .toBuffer();
  const parts = [directory([254, 4, [0]], ...picture(300, 200, 1, 32803, Buffer.alloc(120_000, 'sensor')))];
  if (finished) {
    const { width, height } = await sharp(finished).metadata();
    parts.push(directory([254, 4, [1]], ...picture(width, height, 7, 6, finished)));
  }
  const taken = directory([36867, 2, takenAt]);
  const first = directory(
    [254, 4, [1]],
    ...picture(160, 120, 7, 6, small),
    [274, 3, [orientation]],
    [306, 2, takenAt],
    [330, 4, parts],
    [34665, 4, [taken]],
  );
  blocks[2] = u32(first);
  return Buffer.concat(blocks);
}

function numbers(size: 2 | 4, values: readonly number[], isBig: boolean): Buffer {
  const bytes = Buffer.alloc(size * values.length);
  values.forEach((value, index) =>
    isBig ? bytes.writeUIntBE(value, index * size, size) : bytes.writeUIntLE(value, index * size, size),
  );
  return bytes;
}
