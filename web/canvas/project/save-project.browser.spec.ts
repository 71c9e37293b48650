import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { newProject } from '#web/document/new-project';
import { testContext } from '#web/document/testing';
import { Pictures } from '#web/photos/pictures/pictures';
import { saveProject, type StoredCopy } from './save-project';

const refusal = { success: false, message: 'No', reason: 'refused', httpStatus: 200 } as const;
const openedElsewhere = { ...refusal, error: { detail: 'project_already_opened' } };

/** A shop that has one document, and lets only the window save that took the project over last. */
function shopWith(text: string, since: number) {
  const shop = { text, since };
  const service = {
    // Whoever takes the project over sets the limit that later saves are measured against.
    setclienttimestamp: async ({ clientSaveTime }: { clientSaveTime: string }) => {
      shop.since = Number(clientSaveTime);
    },
    getProjectXml: async () => ({ success: true, text: shop.text }),
    getAlbumSave: async ({ clientSaveTime }: { clientSaveTime: string }) => {
      // With the limit at 50, a save stamped 40 is refused and one stamped 100 is accepted.
      if (Number(clientSaveTime) < shop.since) return openedElsewhere;
      shop.text = 'saved here';
      return { success: true };
    },
  } as unknown as DataService;
  return { shop, service };
}

// The shop's text decides the outcome: if it equals the remembered `xml` or the `unconfirmed`
// text, the save may go ahead, even for a window stamped 40. A text that is neither means that
// somebody else has saved.
it.each<[string, string, StoredCopy, string]>([
  ['nobody has saved since it was opened', 'old', { clientSaveTime: 100, xml: 'old', mayBeOld: true }, 'saved'],
  ['somebody saved while it was being opened', 'new', { clientSaveTime: 100, xml: 'old', mayBeOld: true }, 'newer'],
  ['another window has only opened it', 'old', { clientSaveTime: 40, xml: 'old' }, 'saved'],
  ['another window has saved it', 'new', { clientSaveTime: 40, xml: 'old' }, 'newer'],
  ['its own save had no answer', 'lost', { clientSaveTime: 40, xml: 'old', unconfirmed: 'lost' }, 'saved'],
])('never takes the place of what others saved: %s', async (_, text, stored, kind) => {
  const { shop, service } = shopWith(text, 50);
  const context = testContext('BOOK');
  const saved = await saveProject(service, {
    project: newProject(context),
    context,
    projectName: 'Norway',
    editor: 'VIREO-LITE',
    pictures: new Pictures(EnvironmentConfig),
    productPicture: 'none',
    isUploading: false,
    stored,
  });
  expect(saved.kind).toBe(kind);
  // The reported kind isn't enough: the document must have been replaced after a save and left
  // untouched otherwise.
  expect(shop.text).toBe(kind === 'saved' ? 'saved here' : text);
});
