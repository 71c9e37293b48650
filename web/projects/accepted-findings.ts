import type { Finding } from '#web/document/order-check';

/** Findings in spite of which the customer has ordered. Kept until the program ends. */
const storageKey = 'acceptedFindings';

const read = (): readonly string[] => JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as readonly string[];

const keyOf = (albumCode: string, { case: name, pageId, side }: Finding): string =>
  [albumCode, name, pageId, side].join(' ');

export function acceptFindings(albumCode: string, findings: readonly Finding[]): void {
  const keys = new Set([...read(), ...findings.map((finding) => keyOf(albumCode, finding))]);
  sessionStorage.setItem(storageKey, JSON.stringify([...keys]));
}

/** The findings that are new since the customer ordered the album. */
export function withoutAccepted(albumCode: string, findings: readonly Finding[]): readonly Finding[] {
  const accepted = new Set(read());
  return findings.filter((finding) => !accepted.has(keyOf(albumCode, finding)));
}
