import { computed, signal } from '@angular/core';
import { expect, it } from 'vitest';
import { Editor } from '#web/canvas/editor';
import { proPolicy } from '#web/canvas/policy';
import { newProject } from '#web/document/new-project';
import { testContext } from '#web/document/testing';
import type { Occupation, ProjectSession } from './project-session';
import { Saves } from './saves';
import { save } from './saving';

it('a save takes along what was there when it began, and only for the owner of the project', async () => {
  const context = testContext('BOOK');
  const editor = new Editor(context, proPolicy);
  editor.open(newProject(context));
  const put = (image: string) =>
    editor.change('add_image', (project) => ({ ...project, photos: [...project.photos, image] }));
  const saves = new Saves();
  saves.owner = 'clara@example.com';
  saves.stored.set(context.albumCode, { xml: '' });

  let text = '';
  let whileSaving = () => put('later');
  const shop = {
    getMyProjectDetail: async () => ({ success: false }),
    setclienttimestamp: async () => ({ success: true }),
    getProjectXml: async () => ({ success: true, text }),
    async getAlbumSave() {
      whileSaving();
      text += 'saved ';
      return { success: true };
    },
  };
  const occupied = signal<{ readonly occupation: Occupation } | undefined>(undefined);
  let Email = saves.owner;
  const session = {
    ...{ editor, saves, shop, occupied, busy: computed(() => occupied()?.occupation ?? '') },
    ...{ projectName: signal('Norwegen'), albumCode: () => context.albumCode, product: () => context.product },
    ...{ state: () => 'open', isUploading: () => false, pageRange: () => ({ toAdd: 0 }), productPicture: () => 'none' },
    user: { isSignedIn: () => true, user: () => ({ Email }), sessionEnd: () => undefined },
    kind: { maySave: () => true, albums: () => [{ project: editor.project(), context, name: 'Norwegen' }] },
  } as unknown as ProjectSession;

  put('first');
  expect([await save(session), editor.unsaved()]).toEqual([true, true]);
  whileSaving = () => {};
  expect([await save(session), editor.unsaved()]).toEqual([true, false]);
  // As another product it is nowhere yet.
  editor.become(newProject(context), context);
  expect(editor.unsaved()).toBe(true);
  Email = 'felix@example.com';
  expect([await save(session), text]).toEqual([false, 'saved saved ']);
});
