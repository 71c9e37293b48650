const hex = Array.from({ length: 256 }, (_, byte) => byte.toString(16).padStart(2, '0'));
const bytes = new Uint8Array(16 * 64);
let used = bytes.length;

/** A random UUID. `crypto.randomUUID` takes longer than everything else about creating a holder. */
export function newId(): string {
  if (used === bytes.length) {
    crypto.getRandomValues(bytes);
    used = 0;
  }
  const at = used;
  used += 16;
  bytes[at + 6] = (bytes[at + 6]! & 0x0f) | 0x40;
  bytes[at + 8] = (bytes[at + 8]! & 0x3f) | 0x80;
  let id = '';
  for (let index = 0; index < 16; index++) {
    id += hex[bytes[at + index]!]!;
    if (index === 3 || index === 5 || index === 7 || index === 9) id += '-';
  }
  return id;
}
