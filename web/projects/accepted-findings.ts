import { photoOn } from '#web/document/changes';
import type { Finding } from '#web/document/order-check';
import type { PrintAlbum } from '#web/document/prints/formats';
import type { PageObject } from '#web/document/project';

/**
 * Findings in spite of which the customer has ordered, by album code. They are those of the version that was checked
 * last, so that a flaw that was mended and comes back is shown again. Kept until the program ends.
 */
const storageKey = 'acceptedFindings';

const read = () =>
  JSON.parse(sessionStorage.getItem(storageKey) ?? '{}') as Readonly<Record<string, readonly string[]>>;

/** Identifies a finding. With other photos or words on its page, it is a new one. */
function keyOf({ case: name, pageId, side }: Finding, { project }: PrintAlbum): string {
  const page = project.pages.find(({ id }) => id === pageId);
  return JSON.stringify([name, pageId, side, page?.objects.map(contentOf).filter(Boolean).toSorted()]);
}

const contentOf = (object: PageObject): string =>
  object.elementType === 'text'
    ? object.text.trim()
    : object.elementType === 'image'
      ? `photo ${photoOn(object)}`
      : photoOn(object);

export function acceptFindings(album: PrintAlbum, findings: readonly Finding[]): void {
  const keys = findings.map((finding) => keyOf(finding, album));
  sessionStorage.setItem(storageKey, JSON.stringify({ ...read(), [album.context.albumCode]: keys }));
}

/** The findings that are new since the customer ordered the album, and those with which nobody can order it. */
export function withoutAccepted(album: PrintAlbum, findings: readonly Finding[]): readonly Finding[] {
  const accepted = new Set(read()[album.context.albumCode]);
  return findings.filter((finding) => finding.level === 'stops' || !accepted.has(keyOf(finding, album)));
}
