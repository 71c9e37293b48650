import { signal } from '@angular/core';
import { expect, it, vi } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import type { Question } from '#web/core/ask';
import { newProject } from '#web/document/new-project';
import { testContext } from '#web/document/testing';
import { Saves } from './saves';
import { mayLeave, save, saveFirst, saveQuietly } from './saving';
import { testSession } from './testing';

it('saves the project as it was when the save began, and only for its owner', async () => {
  const context = testContext('PHOTOBOOK');
  const editor = new Editor(context, proPolicy);
  editor.open(newProject(context));
  const put = (image: string) =>
    editor.change('add_image', (project) => ({ ...project, photos: [...project.photos, image] }));
  const saves = new Saves();
  saves.owner = { userId: '7', userType: 'Normal', Email: 'old@example.com' };
  saves.stored.set(context.albumCode, { xml: '' });

  let text = '';
  let whileSaving = () => put('later');
  let albums = [context];
  /** Names of the albums that are sent, and the name that the shop refuses. */
  const names: string[] = [];
  let refused = '';
  let changedElsewhere = '';
  let allowDuplicate = 'Yes';
  const shop = {
    // The other window has also changed the product.
    getMyProjectDetail: async () => ({ success: true, data: { ProductCode: 'OTHER', ProductName: '' } }),
    getprojectImages: async () => ({ success: true, data: [] }),
    showpreview: async () => ({ success: true, data: { allowDuplicate } }),
    getSsoId: async () => ({ success: false }),
    setclienttimestamp: async () => ({ success: true }),
    getProjectXml: async ({ albumCode }: { albumCode: string }) => ({
      success: true,
      text: albumCode === changedElsewhere ? 'theirs' : text,
    }),
    async getAlbumSave({ albumName, albumXml }: { albumName: string; albumXml: string }) {
      whileSaving();
      names.push(albumName);
      if (albumName === refused) return { success: false, reason: 'refused', httpStatus: 200, message: 'No' };
      text = atob(albumXml);
      return { success: true };
    },
  };
  // The customer has changed the e-mail address since the project was opened.
  let user = { ...saves.owner, Email: 'new@example.com' };
  const projectName = signal('Norwegen');
  const questions: string[] = [];
  let offered: readonly string[] = [];
  const answers: string[] = [];
  const [open, switchToCopy] = [vi.fn(), vi.fn()];
  const session = testSession({
    async ask({ title, buttons }: Question<string>) {
      questions.push(title);
      offered = buttons.map(({ answer }) => answer);
      return answers.shift();
    },
    ...{
      unsaved: editor.unsaved,
      open,
      toasts: { error: () => {} },
      texts: { instant: () => 'Kopie' },
    },
    ...{ editor, saves, shop, projectName, albumCode: () => context.albumCode, product: () => context.product },
    ...{ isUploading: () => false, pageRange: () => ({ toAdd: 0 }), productPicture: () => 'none' },
    user: {
      ...{ isSignedIn: () => true, user: () => user, sessionEnd: () => undefined },
      checkSession: async () => true,
    },
    kind: {
      maySave: () => true,
      savesItself: () => true,
      switchToCopy,
      albums: () =>
        albums.map((each, index) => ({
          project: editor.project(),
          context: each,
          name: `${projectName()}${index || ''}`,
        })),
    },
  });

  put('first');
  expect([await save(session), editor.unsaved()]).toEqual([true, true]);
  whileSaving = () => {};
  expect([await save(session), editor.unsaved()]).toEqual([true, false]);
  // The program has designed the pages, which replaces only its own design in the shop.
  saves.isDraft = true;
  put('designed');
  await saveFirst(session);
  expect(editor.unsaved()).toBe(false);
  await save(session);
  put('tried');
  await saveFirst(session);
  expect(editor.unsaved()).toBe(true);
  // The customer has undone what was saved automatically, and leaves.
  await saveQuietly(session);
  editor.history.undo();
  expect([await mayLeave(session), editor.unsaved(), questions]).toEqual([true, false, []]);
  // Another window has saved within the same second and replaced this save.
  vi.useFakeTimers();
  put('lost');
  expect([await save(session), editor.unsaved()]).toEqual([true, false]);
  text = 'theirs';
  await vi.advanceTimersByTimeAsync(5000);
  vi.useRealTimers();
  expect([editor.unsaved(), questions]).toEqual([true, ['modal.project_already_opened_title']]);
  // The customer continues in a copy with the changes from here, or opens the version of the other window without them.
  saves.isNew = true;
  answers.push('open', 'copy', 'open', 'copy', 'open', 'open');
  refused = 'Kopie';
  await save(session);
  expect(switchToCopy).not.toHaveBeenCalled();
  refused = '';
  await save(session);
  expect([switchToCopy.mock.calls.length, open.mock.calls.length]).toEqual([1, 0]);
  put('dropped');
  text = 'theirs';
  await save(session);
  expect(open.mock.calls).toEqual([[{ productCode: 'OTHER', albumCode: context.albumCode }]]);
  text = saves.stored.get(context.albumCode)!.xml;
  // A friend who may edit the project, but not copy it, isn't offered a copy when the shop refuses the changes.
  put('friend');
  [refused, allowDuplicate] = ['Norwegen', 'No'];
  expect([await save(session), offered]).toEqual([false, ['reload', 'retry']]);
  // One of two albums is refused, and then the project gets another name. Both have to be stored with the new name.
  albums = [context, { ...context, albumCode: 'second' }];
  put('more');
  names.length = 0;
  refused = 'Norwegen1';
  expect(await saveQuietly(session)).toMatchObject({ kind: 'refused' });
  projectName.set('Norge');
  expect([await save(session), names]).toEqual([true, ['Norwegen', 'Norwegen1', 'Norge', 'Norge1']]);
  // Another device has changed one of them, so neither is replaced before the customer has decided.
  put('own');
  names.length = 0;
  changedElsewhere = 'second';
  expect([await saveQuietly(session), names]).toEqual([{ kind: 'newer' }, []]);
  changedElsewhere = '';
  // After a change of product, the project isn't stored anywhere yet.
  editor.changeWithContext('change_product', newProject(context), context);
  expect(editor.unsaved()).toBe(true);
  names.length = 0;
  user = { ...user, userId: '8' };
  expect([await save(session), names]).toEqual([false, []]);
});
