import type { DataService } from '#web/api/data-service';
import type { Refusal, Reply } from '#web/api/reply';
import { loadFaces } from '#web/canvas/texts/faces';
import { textLayout } from '#web/canvas/texts/text-layout';
import { getPlatformForPayload } from '#web/core/platform';
import { applyRules } from '#web/document/after-change';
import { type AlbumSave, albumSaveRequest } from '#web/document/album-save';
import type { ProjectContext } from '#web/document/context';
import { withOrderableLength } from '#web/document/pages/page-changes';
import type { Project } from '#web/document/project';
import { isSameDocument } from '#web/document/same-document';
import { writeProject } from '#web/document/write-project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { getByteArrayFromPage } from './thumbnail';

/** The document that the shop has of the open project, as far as this window knows. */
export interface StoredCopy {
  readonly xml: string;
  /** A document that was sent but not confirmed. The shop may have stored it anyway. */
  readonly unconfirmed?: string;
}

export interface Saving {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly projectName: string;
  readonly editor: AlbumSave['editor'];
  readonly appVersion?: AlbumSave['appVersion'];
  readonly pictures: Pictures;
  /** The finished product, as shown in an open preview: JPEG in Base64. */
  readonly productPicture?: string;
  readonly isUploading: boolean;
  /** Missing for an album that only this window knows. The save then replaces whatever the shop has. */
  readonly stored?: StoredCopy;
}

/**
 * `newer`: the project was saved elsewhere since this window opened it, and nothing was overwritten. `refused`: the
 * shop refused the save. `unanswered`: the shop didn't answer, or the document couldn't be written.
 */
export type Saved =
  | { readonly kind: 'saved'; readonly stored: StoredCopy }
  | { readonly kind: 'newer' }
  | { readonly kind: 'refused'; readonly message: string; readonly error?: Refusal['error'] }
  | { readonly kind: 'unanswered'; readonly stored?: StoredCopy };

const ALREADY_OPENED = 'project_already_opened';

/**
 * Saves a project, for every editor that works on pages. The project on screen never changes. A book that is currently
 * too short is saved with the blank pages with which it would be ordered.
 */
export async function saveProject(shop: DataService, saving: Saving): Promise<Saved> {
  const { context, stored } = saving;
  const project = applyRules(withOrderableLength(saving.project, context), saving.project, context);
  const { albumCode } = context;
  const [thumbnail, shellVersion] = await Promise.all([
    saving.productPicture ?? getByteArrayFromPage(project, context, saving.pictures),
    window.desktopBridge?.getAppVersion().catch(() => undefined),
    // Line breaks depend on the widths of the fonts.
    loadFaces(project.pages.flatMap((page) => page.objects)),
  ]);
  const xml = writeProject(project, context, textLayout);
  const send = async (isLast = false): Promise<Saved> => {
    // Only the window that took over the project last may save it. Taking over before reading the stored document makes
    // sure that nobody saves between reading and saving.
    const { clientSaveTime, reply: taken } = await takeProjectOver(shop, albumCode);
    if (stored && !taken.success) return failed(taken, stored);
    const there = stored && (await shop.getProjectXml({ albumCode }));
    if (there && !there.success) return failed(there, stored);
    if (there && !isKnown(there.text, stored)) return { kind: 'newer' };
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
      // The shop may store the document in its own format, and may return the former one for a moment. Any other
      // document was saved by somebody else just now.
      if (isSameDocument(kept.text, xml)) return { kind: 'saved', stored: { xml: kept.text } };
      return kept.text === there?.text
        ? { kind: 'saved', stored: { xml: kept.text, unconfirmed: xml } }
        : { kind: 'newer' };
    }
    if (reply.error?.detail !== ALREADY_OPENED) return failed(reply, { xml: there?.text ?? '', unconfirmed: xml });
    // The other window may have opened the project without saving it, so this tries once more.
    return isLast ? { kind: 'newer' } : send(true);
  };
  return send();
}

/** Whether a document from the shop is the one that this window knows. */
const isKnown = (text: string, { xml, unconfirmed }: StoredCopy): boolean =>
  isSameDocument(text, xml) || (unconfirmed !== undefined && isSameDocument(text, unconfirmed));

/**
 * Whether the shop still has what was saved a moment ago. If two windows take over a project within the same second,
 * both can save it, and the later save replaces the other.
 */
export async function isStillStored(shop: DataService, albumCode: string, copy: StoredCopy): Promise<boolean> {
  const there = await shop.getProjectXml({ albumCode });
  return !there.success || isKnown(there.text, copy);
}

const failed = ({ reason, message, error }: Refusal, stored: StoredCopy): Saved =>
  reason === 'refused' ? { kind: 'refused', message, error } : { kind: 'unanswered', stored };

/** Tells the shop that from now on only this window may save the project. Its saves contain the returned time. */
export async function takeProjectOver(
  shop: DataService,
  albumCode: string,
): Promise<{ clientSaveTime: number; reply: Reply }> {
  const clientSaveTime = Math.floor(Date.now() / 1000);
  const reply = await shop.setclienttimestamp({ albumCode, clientSaveTime: String(clientSaveTime) });
  return { clientSaveTime, reply };
}
