import type { DataService } from '#web/api/data-service';
import type { Refusal, Reply } from '#web/api/reply';
import { loadFaces } from '#web/canvas/texts/faces';
import { textLayout } from '#web/canvas/texts/text-layout';
import { getPlatformForPayload } from '#web/core/platform';
import { completed } from '#web/document/after-change';
import { type AlbumSave, albumSaveRequest } from '#web/document/album-save';
import type { ProjectContext } from '#web/document/context';
import { withOrderableLength } from '#web/document/pages/page-changes';
import type { Project } from '#web/document/project';
import { writeProject } from '#web/document/write-project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { getByteArrayFromPage } from './thumbnail';

/** What the shop has of the open project, as far as this window knows. */
export interface StoredCopy {
  readonly xml: string;
  /** A document that was sent without an answer: it may be stored all the same. */
  readonly unconfirmed?: string;
}

export interface Saving {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly projectName: string;
  readonly editor: AlbumSave['editor'];
  readonly appVersion?: AlbumSave['appVersion'];
  readonly pictures: Pictures;
  /** The finished product as an open preview shows it: JPEG in Base64. */
  readonly productPicture?: string;
  readonly isUploading: boolean;
  /** Missing for an album that only this window knows: whatever the shop has for it gives way. */
  readonly stored?: StoredCopy;
}

/**
 * `newer`: somebody has saved the project elsewhere since this window opened it, and nothing was overwritten. `refused`:
 * the shop said no. `unanswered`: it didn't say anything, or the document couldn't be written. Only `saved` has stored
 * anything.
 */
export type Saved =
  | { readonly kind: 'saved'; readonly stored: StoredCopy }
  | { readonly kind: 'newer' }
  | { readonly kind: 'refused'; readonly message: string; readonly error?: Refusal['error'] }
  | { readonly kind: 'unanswered'; readonly stored?: StoredCopy };

const ALREADY_OPENED = 'project_already_opened';

/**
 * Stores a project, for every editor that works on pages. What is on screen stays as it is, whatever comes of it. A book that
 * is too short at the moment is stored with the blank pages that it would be ordered with.
 */
export async function saveProject(shop: DataService, saving: Saving): Promise<Saved> {
  const { context, stored } = saving;
  const project = completed(withOrderableLength(saving.project, context), saving.project, context);
  const { albumCode } = context;
  const [thumbnail, shellVersion] = await Promise.all([
    saving.productPicture ?? getByteArrayFromPage(project, context, saving.pictures),
    window.desktopBridge?.getAppVersion().catch(() => undefined),
    // Lines break as the faces are wide.
    loadFaces(project.pages.flatMap((page) => page.objects)),
  ]);
  const xml = writeProject(project, context, textLayout);
  const send = async (isLast = false): Promise<Saved> => {
    // Only the window that took the project over last may save it. Taken over before the look at what is stored, nothing
    // comes between that look and the save.
    const { clientSaveTime, reply: taken } = await takeProjectOver(shop, albumCode);
    if (stored && !taken.success) return failed(taken, stored);
    const there = stored && (await shop.getProjectXml({ albumCode }));
    if (there && !there.success) return failed(there, stored);
    if (there && there.text !== stored.xml && there.text !== stored.unconfirmed) return { kind: 'newer' };
    const reply = await shop.getAlbumSave(
      albumSaveRequest({
        ...saving,
        project,
        xml,
        thumbnail,
        platform: getPlatformForPayload() ?? '',
        shellVersion: shellVersion || undefined,
        clientSaveTime,
      }),
    );
    if (reply.success) {
      const kept = await shop.getProjectXml({ albumCode });
      if (!kept.success) return { kind: 'saved', stored: { xml } };
      // The shop may keep the document in a form of its own, and still answer the former one for a moment. Any other is
      // that of somebody who saved just then.
      if (contentOf(kept.text) === contentOf(xml)) return { kind: 'saved', stored: { xml: kept.text } };
      return kept.text === there?.text
        ? { kind: 'saved', stored: { xml: kept.text, unconfirmed: xml } }
        : { kind: 'newer' };
    }
    if (reply.error?.detail !== ALREADY_OPENED) return failed(reply, { xml: there?.text ?? '', unconfirmed: xml });
    // Who took the project over meanwhile may merely have opened it.
    return isLast ? { kind: 'newer' } : send(true);
  };
  return send();
}

/** What a document says, however it is written down. */
const contentOf = (xml: string): string =>
  new DOMParser().parseFromString(xml, 'application/xml').documentElement.textContent.replace(/\s+/g, '');

/**
 * Whether the shop still has what was saved a moment ago. Two windows that take a project over within one second both count
 * as the last one, and the later save takes the place of the other.
 */
export async function isStillStored(shop: DataService, albumCode: string, copy: StoredCopy): Promise<boolean> {
  const there = await shop.getProjectXml({ albumCode });
  return !there.success || [copy.xml, copy.unconfirmed].includes(there.text);
}

const failed = ({ reason, message, error }: Refusal, stored: StoredCopy): Saved =>
  reason === 'refused' ? { kind: 'refused', message, error } : { kind: 'unanswered', stored };

/** Tells the shop that from now on this window's saves count, by the time that goes with them. */
export async function takeProjectOver(
  shop: DataService,
  albumCode: string,
): Promise<{ clientSaveTime: number; reply: Reply }> {
  const clientSaveTime = Math.floor(Date.now() / 1000);
  const reply = await shop.setclienttimestamp({ albumCode, clientSaveTime: String(clientSaveTime) });
  return { clientSaveTime, reply };
}
