/*
 * Connects the parts that a stage needs: a picture store, an editor with an open project, and a
 * canvas on which the stage draws the editor's current page. The measurements call these functions
 * themselves and decide when to draw. Without `#empty` in the address, loading the module also
 * starts a demo that draws in every animation frame.
 */
import * as fabric from 'fabric';
import { Editor } from '#web/canvas/editor';
import { PageStage, type StageOptions } from '#web/canvas/page-stage';
import { easyPolicy, instantPolicy, proPolicy, simplePolicy } from '#web/canvas/policy';
import * as changes from '#web/document/changes';
import type { Page } from '#web/document/project';
import { Pictures } from '#web/photos/pictures/pictures';
import * as demo from './stage-demo';

/** Provides the functions that the stage measurements use. They are also available in the browser's console. */

const folders = {
  RESOURCE_URL_AMAZON: '/store/',
  RESOURCE_URL_AMAZON_LAMDA: '/resizer/',
  RESOURCE_CONTAINER: '',
  PROJECT_NORMAL: 'project/normal/',
  oemCode: 'QY-AT',
};
/**
 * Each call creates a separate store. Stages only share loaded pictures if they are given the same
 * one, as `measureDrawing` does.
 */
export const pictures = (limit?: number) => new Pictures(folders, limit);

export function edit(pages: readonly Page[], policy = proPolicy): Editor {
  const editor = new Editor(demo.context, policy);
  editor.open(demo.projectOf(pages));
  return editor;
}

/** Creates a stage on a new canvas. It draws the editor's page when `show` is called. */
export function openStage(editor: Editor, options: StageOptions = { width: 1200, height: 428 }, store = pictures()) {
  const element = document.body.appendChild(document.createElement('canvas'));
  const stage = new PageStage(element, editor, store, options);
  // Asks for the page at each call, so it draws the current state after a change or an undo. The
  // editor needs an open project, which `edit` provides.
  const show = () => stage.show(editor.page()!);
  return { stage, show, store, editor };
}

Object.assign(window, { fabric, changes, demo, pictures, edit, openStage });

/** If the page is opened by hand, shows a spread for trying things out. It follows all changes of its project. */
if (location.hash !== '#empty') {
  // Any other hash finds nothing here, and `edit` then falls back to the pro policy.
  const policies: Record<string, typeof proPolicy> = {
    '#simple': simplePolicy,
    '#instant': instantPolicy,
    '#easy': easyPolicy,
  };
  const page = demo.spread('a');
  // Adds the special cases: a mask, too few pixels, a photo without a record, one whose record
  // exists but whose picture the server refuses, and a turned and mirrored one with a frame.
  const more = [
    demo.photo(46, 2, 8, 6, { maskImage: 'oval_L.png', angle: 8 }),
    demo.photo(3, 12, 6, 4, { currentImageName: 'small.jpg' }),
    demo.photo(10, 12, 6, 4, { currentImageName: 'gone.jpg' }),
    demo.photo(17, 12, 6, 4, { currentImageName: 'broken.jpg' }),
    demo.photo(24, 12, 5, 5, { rotation: 90, flipX: true, frameOverlayImage: 'frame.png' }),
  ];
  const view = openStage(edit([{ ...page, objects: [...page.objects, ...more] }], policies[location.hash]), {
    width: innerWidth,
    height: innerHeight,
    margin: 48,
    happened: (event) => console.log(event),
  });
  // Polls instead of listening for changes, so changes made in the console also appear in the next
  // frame.
  const follow = () => {
    void view.show();
    view.stage.selecting.follow();
    requestAnimationFrame(follow);
  };
  follow();
  addEventListener('resize', () => view.stage.resize({ width: innerWidth, height: innerHeight }));
  addEventListener('keydown', (event) => {
    // Only reacts when no field has the focus, so that a text field keeps its own undo.
    if (event.ctrlKey && event.key === 'z' && event.target === document.body) view.editor.history.undo();
    if (event.ctrlKey && event.key === 'y' && event.target === document.body) view.editor.history.redo();
  });
  Object.assign(window, view);
}
