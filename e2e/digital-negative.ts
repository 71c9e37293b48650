/** Byte order of the numbers in the file, as in its first two characters. */
export type ByteOrder = 'II' | 'MM';

export interface Jpeg {
  readonly bytes: Uint8Array;
  readonly width: number;
  readonly height: number;
}

interface Negative {
  readonly order: ByteOrder;
  /** Orientation of the camera. 6 is a quarter turn. */
  readonly orientation: number;
  /** "2024:08:17 13:55:40" */
  readonly takenAt: string;
  /** JPEG previews that the camera adds, in the orientation of the sensor. The small thumbnail comes first. */
  readonly pictures: readonly [Jpeg, ...Jpeg[]];
}

type Tag = readonly [number: number, type: 2 | 3 | 4, value: string | readonly number[]];

/** Creates a camera's raw file with JPEG previews and sensor data. */
export function digitalNegative({ order, orientation, takenAt, pictures }: Negative): Uint8Array<ArrayBuffer> {
  const text = (value: string) => new TextEncoder().encode(value);
  const numbers = (size: 2 | 4, ...values: readonly number[]): Uint8Array => {
    const view = new DataView(new ArrayBuffer(size * values.length));
    values.forEach((value, index) =>
      size === 2 ? view.setUint16(index * 2, value, order === 'II') : view.setUint32(index * 4, value, order === 'II'),
    );
    return new Uint8Array(view.buffer);
  };
  /** Creates a table of tags for a position in the file, followed by the values that don't fit into the table. */
  const table = (start: number, ...tags: readonly Tag[]): Uint8Array => {
    let end = start + 2 + tags.length * 12 + 4;
    const values: Uint8Array[] = [];
    const rows = tags.map(([number, type, value]) => {
      const bytes = typeof value === 'string' ? text(`${value}\0`) : numbers(type === 3 ? 2 : 4, ...value);
      const count = typeof value === 'string' ? bytes.length : value.length;
      const row = [numbers(2, number, type), numbers(4, count)];
      if (bytes.length <= 4) return joined([...row, bytes, new Uint8Array(4 - bytes.length)]);
      const at = end;
      values.push(bytes, new Uint8Array(bytes.length % 2));
      end += bytes.length + (bytes.length % 2);
      return joined([...row, numbers(4, at)]);
    });
    return joined([numbers(2, tags.length), ...rows, numbers(4, 0), ...values]);
  };
  const picture = ({ bytes, width, height }: Jpeg, at: number, light: number): Tag[] => [
    [256, 4, [width]],
    [257, 4, [height]],
    [259, 3, [7]],
    [262, 3, [light]],
    [273, 4, [at]],
    [279, 4, [bytes.length]],
  ];
  const [small, ...others] = pictures;
  const first = (smallAt: number, parts: readonly number[], taken: number) =>
    table(
      8,
      [254, 4, [1]],
      ...picture(small, smallAt, 6),
      [274, 3, [orientation]],
      [306, 2, takenAt],
      [330, 4, parts],
      [34665, 4, [taken]],
    );

  // Sensor data is often stored as lossless JPEG, which browsers can't show.
  const lossless = [
    0xff, 0xd8, 0xff, 0xc3, 0, 11, 14, 0x20, 0, 0x30, 0, 1, 1, 0x11, 0, 0xff, 0xda, 0, 2, 0, 0xff, 0xd9,
  ];
  const sensor = { bytes: joined([Uint8Array.from(lossless), new Uint8Array(120_000)]), width: 12_288, height: 8192 };
  const blocks: Uint8Array[] = [];
  let end = 8 + first(0, [0, ...others.map(() => 0)], 0).length;
  const place = (make: (start: number) => Uint8Array): number => {
    const start = end;
    const bytes = make(start);
    blocks.push(bytes, new Uint8Array(bytes.length % 2));
    end += bytes.length + (bytes.length % 2);
    return start;
  };
  const taken = place((start) => table(start, [36867, 2, takenAt]));
  const smallAt = place(() => small.bytes);
  const parts = [sensor, ...others].map((each) => {
    const at = place(() => each.bytes);
    const [kind, light] = each === sensor ? [0, 32803] : [1, 6];
    return place((start) => table(start, [254, 4, [kind]], ...picture(each, at, light)));
  });
  return joined([text(order), numbers(2, 42), numbers(4, 8), first(smallAt, parts, taken), ...blocks]);
}

function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((sum, { length }) => sum + length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
