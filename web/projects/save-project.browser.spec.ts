/*
 * Runs saveProject against a shop in memory that holds one text and the time of its last takeover.
 * The table pairs what the shop has with what this window knows, and checks both the kind of
 * result and the text left in the shop. The last test checks that a short book is lengthened
 * before it is written.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { newProject } from '#web/document/new-project';
import { testContext, testProduct } from '#web/document/testing';
import { Pictures } from '#web/photos/pictures/pictures';
import { saveProject, type StoredCopy } from './save-project';

const nine = '<template><page quantity="9"/></template>';

const refusal = { success: false, message: 'No', reason: 'refused', httpStatus: 200 } as const;
/**
 * Only this detail makes saveProject take over and try a second time. Other refusals end the save
 * at once.
 */
const openedElsewhere = { ...refusal, error: { detail: 'project_already_opened' } };

/** A shop with one document. Only the window that took over the project last can save it. */
function shopWith(text: string, since: number, meanwhile?: string, justAfter?: string) {
  const shop = { text, since };
  const service = {
    setclienttimestamp: async ({ clientSaveTime }: { clientSaveTime: string }) => {
      // Replaces the initial 50 with the current seconds, so the save that follows matches unless
      // somebody takes over in between.
      shop.since = Number(clientSaveTime);
      return { success: true };
    },
    getProjectXml: async () => (shop.text === 'unreadable' ? refusal : { success: true, text: shop.text }),
    getAlbumSave: async ({ clientSaveTime, albumXml }: { clientSaveTime: string; albumXml: string }) => {
      // Another device takes over the project during the save.
      if (meanwhile) [shop.since, shop.text, meanwhile] = [since, meanwhile, undefined];
      // With `meanwhile`, `since` is back at 50 and the first attempt fails here. The second
      // attempt reads the text again: 'new' is unknown and gives `newer`, while 'old' is known and
      // gets saved.
      if (Number(clientSaveTime) !== shop.since) return openedElsewhere;
      // `justAfter` stands in for what the shop returns once it has confirmed a save. If it equals
      // the text read before, the result is still `saved`; a third text means `newer`.
      shop.text = justAfter ?? atob(albumXml);
      return { success: true };
    },
  } as unknown as DataService;
  return { shop, service };
}

// Columns: name, text in the shop, copy known to this window, expected kind, `meanwhile`,
// `justAfter`. Without a known copy, the stored text isn't read before saving.
it.each<[string, string, StoredCopy | undefined, string, string?, string?]>([
  ['no other save', 'old', { xml: 'old' }, 'saved'],
  ['another save, by a clock that runs behind', 'new', { xml: 'old' }, 'newer'],
  ['its own save without an answer', 'lost', { xml: 'old', unconfirmed: 'lost' }, 'saved'],
  ['another save after its own one without an answer', 'new', { xml: 'old', unconfirmed: 'lost' }, 'newer'],
  ['an unreadable stored document', 'unreadable', { xml: 'old' }, 'refused'],
  ['an album known only to this window', 'copied by the shop', undefined, 'saved'],
  ['another save during this one', 'old', { xml: 'old' }, 'newer', 'new'],
  ['only opened elsewhere during this save', 'old', { xml: 'old' }, 'saved', 'old'],
  ['the shop still returns the previous document', '<a>b</a>', { xml: '<a>b</a>' }, 'saved', undefined, '<a>b</a>'],
  ['another save right after this one', 'old', { xml: 'old' }, 'newer', undefined, '<template>new</template>'],
  ['another save that only changed the copies', nine, { xml: nine.replace('9', '8') }, 'newer'],
  ['its own save without an answer, formatted by the shop', `${nine}\n`, { xml: 'old', unconfirmed: nine }, 'saved'],
])('never overwrites what others have saved: %s', async (_, text, stored, kind, meanwhile, justAfter) => {
  const { shop, service } = shopWith(text, 50, meanwhile, justAfter);
  const context = testContext('PHOTOBOOK');
  // A given `productPicture` keeps saveProject from drawing the first page.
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
  if (kind === 'saved') expect(shop.text).toContain(justAfter ?? '</template>');
  else expect(shop.text).toBe(meanwhile ?? justAfter ?? text);
});

it('saves a book that is too short with the pages needed to order it', async () => {
  const { shop, service } = shopWith('old', 50);
  const context = testContext('PHOTOBOOK', { product: testProduct('PHOTOBOOK', { pageRange: [16, 20] }) });
  const book = newProject(context);
  // Keeps 3 of the pages, so 14 must be added to reach the 17 expected below.
  const saved = await saveProject(service, {
    project: { ...book, pages: book.pages.slice(0, 3) },
    context,
    projectName: 'Norway',
    editor: 'VIREO-PRO',
    pictures: new Pictures(EnvironmentConfig),
    productPicture: 'none',
    isUploading: false,
    stored: { xml: 'old' },
  });
  expect(saved.kind).toBe('saved');
  // The cover counts as one more page.
  expect(shop.text.match(/<page /g)).toHaveLength(16 + 1);
});
