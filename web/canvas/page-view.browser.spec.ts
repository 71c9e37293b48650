/*
 * Shows one project in the editing view and in a thumbnail, and reads the middle pixel of each
 * canvas to learn what has been drawn. The editor is the state they share: the view follows its
 * signals by itself, while the thumbnail holds plain inputs that have to be set again after a
 * change. The test then switches the page, undoes the change and destroys both components.
 */
import { provideZonelessChangeDetection } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, test, vi } from 'vitest';
import { withPage } from '#web/document/changes';
import type { ProjectContext } from '#web/document/context';
import type { Background, Page } from '#web/document/project';
import { testProduct } from '#web/document/testing';
import { Pictures } from '#web/photos/pictures/pictures';
import { Editor } from './editor';
import { PagePicture } from './page-picture';
import { PageView } from './page-view';
import { proPolicy } from './policy';

const ground = (fill: string): Background => ({
  elementType: 'background',
  elementId: 'ground',
  name: 'spread-background',
  left: 0,
  top: 0,
  width: 20,
  height: 10,
  angle: 0,
  fill,
});
const page = (id: string): Page => ({ id, kind: 'page', width: 20, height: 10, objects: [ground('#ff0000')] });

test('the live page and its thumbnail follow the project, and another page reuses the canvas', async () => {
  TestBed.configureTestingModule({ providers: [provideZonelessChangeDetection(), provideTranslateService()] });
  const context = { product: testProduct('CANVAS'), photo: () => undefined } as unknown as ProjectContext;
  const editor = new Editor(context, proPolicy);
  editor.open({ pages: [page('a'), page('b')], photos: [], orientation: 'landscape' });
  const folders = { RESOURCE_URL_AMAZON: '', RESOURCE_URL_AMAZON_LAMDA: '', RESOURCE_CONTAINER: '' };
  const pictures = new Pictures({ ...folders, PROJECT_NORMAL: '', oemCode: '' });

  const view = TestBed.createComponent(PageView);
  view.componentRef.setInput('editor', editor);
  view.componentRef.setInput('pictures', pictures);
  const host = view.nativeElement as HTMLElement;
  host.style.cssText = 'width: 400px; height: 300px';
  const small = TestBed.createComponent(PagePicture);
  const follow = () => {
    for (const [name, value] of Object.entries({
      page: editor.project().pages[0],
      project: editor.project(),
      context,
      pictures,
    })) {
      small.componentRef.setInput(name, value);
    }
  };
  follow();
  // The view measures its host after rendering, and an element outside the document has a client
  // width and height of 0.
  document.body.append(host, small.nativeElement as HTMLElement);

  // Drops the alpha value, so opaque red reads as [255, 0, 0]. While there is no canvas yet, the
  // result is null and the surrounding `waitFor` tries again.
  const colourOf = (canvas: HTMLCanvasElement | null) =>
    canvas && [
      ...canvas
        .getContext('2d')!
        .getImageData(canvas.width / 2, canvas.height / 2, 1, 1)
        .data.slice(0, 3),
    ];
  const live = () => colourOf(host.querySelector('canvas'));
  const picture = () => colourOf((small.nativeElement as HTMLElement).querySelector('canvas'));
  await vi.waitFor(() =>
    expect([live(), picture()]).toEqual([
      [255, 0, 0],
      [255, 0, 0],
    ]),
  );

  editor.change('object_change', (project) => withPage(project, 'a', (a) => ({ ...a, objects: [ground('#00ff00')] })));
  follow();
  await vi.waitFor(() =>
    expect([live(), picture()]).toEqual([
      [0, 255, 0],
      [0, 255, 0],
    ]),
  );

  // The change touched page a alone, so red in the live view proves that it now draws page b. The
  // thumbnail isn't checked here, as it was given the first page.
  editor.pageId.set('b');
  await vi.waitFor(() => expect(live()).toEqual([255, 0, 0]));
  // Undo opens the page that it changes.
  editor.history.undo();
  expect(editor.pageId()).toBe('a');
  // Has to be read before the view is destroyed, because destroying it sets the stage to
  // undefined. The view doesn't wait for the stage's disposal, hence the polling below.
  const { canvas } = view.componentInstance.stage()!;
  view.destroy();
  small.destroy();
  await vi.waitFor(() => expect(canvas.destroyed).toBe(true));
  host.remove();
});
