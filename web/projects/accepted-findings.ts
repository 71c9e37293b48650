import type { Finding } from '#web/document/order-check';

/**
 * Findings in spite of which the customer has ordered, by album code. They are those of the version that was checked
 * last, so that a flaw that was mended and comes back is shown again. Kept until the program ends.
 */
const storageKey = 'acceptedFindings';

const read = () =>
  JSON.parse(sessionStorage.getItem(storageKey) ?? '{}') as Readonly<Record<string, readonly string[]>>;

const keyOf = ({ case: name, pageId, side }: Finding): string => [name, pageId, side].join(' ');

export function acceptFindings(albumCode: string, findings: readonly Finding[]): void {
  sessionStorage.setItem(storageKey, JSON.stringify({ ...read(), [albumCode]: findings.map(keyOf) }));
}

/** The findings that are new since the customer ordered the album. */
export function withoutAccepted(albumCode: string, findings: readonly Finding[]): readonly Finding[] {
  const accepted = read()[albumCode] ?? [];
  return findings.filter((finding) => !accepted.includes(keyOf(finding)));
}
