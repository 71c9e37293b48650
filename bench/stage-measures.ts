/*
 * Times the editor's stage and a hand-built equivalent in fabric on the same demo pages, and
 * returns both times as the two sides of a figure. The two sides alternate within a round, so a
 * slow phase of the machine affects both. Pictures are loaded before the timed rounds and shared
 * through one store, which leaves drawing as the measured work. The functions reach the outside
 * through `window.measures`, on which a test browser can call them.
 */
import * as fabric from 'fabric';
import { drawPage } from '#web/canvas/draw-page';
import * as changes from '#web/document/changes';
import type { Box } from '#web/document/project';
import { measureMove } from './instant-measures';
import { median } from './median';
import type { Figure } from './run';
import * as demo from './stage-demo';
import { edit, openStage, pictures } from './stage-page';
import { time } from './time';

/** Runs in the page. Measures the stage, compared with the canvas library alone. */

function draw(canvas: fabric.StaticCanvas): void {
  // Draws immediately instead of in the next animation frame, so the work falls within the time
  // that the caller measures.
  canvas.renderAll();
  // Reading a pixel waits until drawing has finished.
  canvas.getContext().getImageData(0, 0, 1, 1);
}

/** Drags an object with the mouse. Returns the duration of each frame. */
function drag(canvas: fabric.Canvas, object: Box, zoom: number): number[] {
  const corner = canvas.upperCanvasEl.getBoundingClientRect();
  // Grabs the object half a centimetre inside its top left corner. This only hits if the page
  // starts at the corner of the canvas, hence the margin of 0 in `measureDrawing`.
  const [x, y] = [corner.left + (object.left + 0.5) * zoom, corner.top + (object.top + 0.5) * zoom];
  // During a drag, fabric listens for moves and the release on the document, not on its canvas.
  // Only the press has to hit the canvas itself.
  const mouse = (type: string, way: number) => {
    const at = { clientX: x + way, clientY: y + way, bubbles: true, button: 0, buttons: 1 };
    (type === 'mousedown' ? canvas.upperCanvasEl : document).dispatchEvent(new MouseEvent(type, at));
  };
  mouse('mousedown', 0);
  // The first move starts the drag. It is drawn before the timed frames, so that its extra work
  // doesn't count.
  mouse('mousemove', 1);
  draw(canvas);
  const frames = Array.from({ length: 10 }, (_, step) =>
    time(() => {
      mouse('mousemove', step * 2);
      draw(canvas);
    }),
  );
  // Ends the drag, because the same canvas is dragged on again with everything selected.
  mouse('mouseup', 20);
  return frames;
}

/** Keeps objects in memory, so that their size can be measured. */
const kept: unknown[] = [];

const book = (count: number) => Array.from({ length: count }, (_, index) => demo.spread(`p${index}`));

/** Grows the heap as much as creating a book does. Measurements then only show the memory that stays in use. */
export function warmUp(): void {
  for (let round = 0; round < 5; round++) book(100);
}

/** Returns the time for opening a project and drawing its first page. */
export async function openProject(count: number): Promise<number> {
  // Creates the book before the clock starts, so only opening and drawing count.
  const pages = book(count);
  const start = performance.now();
  const view = openStage(edit(pages));
  kept.push(view);
  await view.show();
  draw(view.stage.canvas);
  return performance.now() - start;
}

/** Measures drawing a page with 60 objects for the first time, dragging, changing and undoing. */
export async function measureDrawing(): Promise<Figure[]> {
  const size = { width: 1200, height: 428, margin: 0 };
  // Two backgrounds, 46 photos and 12 texts make the 60 objects. The photos lie in 11 columns and
  // 5 rows.
  const one = demo.spread('a', 46, 12);
  // The warm stage fills this store, and the stages of all rounds use it again, so they needn't
  // load pictures.
  const store = pictures();
  const warm = openStage(edit([one]), size, store);
  await warm.show();
  // Pairs records with canvas objects by position. This needs the stage to keep exactly one object
  // for each record, in page order. The pictures are read from these objects later, so `show` has
  // to be finished.
  const decoded = new Map(warm.stage.canvas.getObjects().map((object, index) => [one.objects[index], object]));
  const zoom = 1200 / one.width;

  /** Shows the same page with only the canvas library. */
  const bare = () => {
    const element = document.body.appendChild(document.createElement('canvas'));
    // Without this option, adding objects would request a further drawing besides the measured
    // one.
    const canvas = new fabric.Canvas(element, { ...size, renderOnAddRemove: false });
    const objects = one.objects.map((record) => {
      // Gives the centre of the record in canvas pixels. At 19.8 pixels per centimetre, the left
      // background, 30.3 cm wide, has its centre at 300.
      const place = { left: (record.left + record.width / 2) * zoom, top: (record.top + record.height / 2) * zoom };
      const box = { ...place, width: record.width * zoom, height: record.height * zoom, strokeWidth: 0 };
      if (record.elementType === 'text') {
        // Converts points to centimetres and then to pixels: 12 points are 0.42 cm, or 8.4 pixels
        // at this zoom.
        const type = { fontSize: (record.fontSize * zoom * 2.54) / 72, fontFamily: record.fontFamily, lineHeight: 1.1 };
        return new fabric.Textbox(record.text, { ...place, width: box.width, strokeWidth: 0, ...type });
      }
      if (record.elementType !== 'image') return new fabric.Rect({ ...box, fill: (record as { fill?: string }).fill });
      const picture = (decoded.get(record) as unknown as { picture: HTMLCanvasElement }).picture;
      // Picture pixels per centimetre of the page. If a picture of 400 pixels covers 5 cm, this is
      // 80: a photo 4 cm wide then takes 320 pixels of it, and the scale of 19.8 / 80 draws them
      // 79 pixels wide.
      const pixels = picture.width / record.imageWidth!;
      const part = { cropX: record.cropX! * pixels, cropY: record.cropY! * pixels };
      const scale = { scaleX: zoom / pixels, scaleY: zoom / pixels };
      const source = { width: record.width * pixels, height: record.height * pixels };
      return new fabric.FabricImage(picture, { ...place, ...part, ...scale, ...source });
    });
    canvas.add(...objects);
    return canvas;
  };

  // In each pair, the first list is for the stage and the second for the library alone.
  const rows = { first: [[], []], drag: [[], []], all: [[], []], undo: [[], []] } as Record<
    string,
    [number[], number[]]
  >;
  for (let round = 0; round < 15; round++) {
    // Uses a new copy, for which nothing has been measured and cached yet.
    const editor = edit([structuredClone(one)]);
    let view!: ReturnType<typeof openStage>;
    let canvas!: fabric.Canvas;
    rows['first']![0].push(
      time(() => {
        // The timed function can't wait, so `draw` follows before the promise of `show` is
        // settled. This is why the pictures have to be in the store already.
        view = openStage(editor, size, store);
        void view.show();
        draw(view.stage.canvas);
      }),
    );
    rows['first']![1].push(time(() => draw((canvas = bare()))));
    // The copy keeps the ids of the original, so they also select in this editor. Object 20 is a
    // photo, as only the first two are backgrounds.
    editor.selection.set([one.objects[20]!.elementId]);
    // Nothing calls this regularly here, unlike in the loop of the page that is opened by hand.
    view.stage.selecting.follow();
    for (const [index, each] of [view.stage.canvas, canvas].entries()) {
      const frames = drag(each, one.objects[20]!, zoom);
      rows['drag']![index]!.push(...frames);
    }
    editor.selection.set(one.objects.map(({ elementId }) => elementId));
    view.stage.selecting.follow();
    canvas.setActiveObject(new fabric.ActiveSelection(canvas.getObjects(), { canvas }));
    for (const [index, each] of [view.stage.canvas, canvas].entries())
      rows['all']![index]!.push(...drag(each, one.objects[20]!, zoom));
    const moved = (way: number) =>
      editor.change('object_change', (project) =>
        changes.mapObjects(project, (object) => ({ ...object, left: object.left + way })),
      );
    // The change and its drawing stay outside the clock, so that only undoing is timed.
    moved(0.3);
    void view.show();
    draw(view.stage.canvas);
    rows['undo']![0].push(
      time(() => {
        editor.history.undo();
        void view.show();
        draw(view.stage.canvas);
      }),
    );
    rows['undo']![1].push(
      time(() => {
        // The library has no history, so its side of the comparison sets all positions directly.
        for (const object of canvas.getObjects()) {
          object.set({ left: object.left + 0.3 });
          object.setCoords();
        }
        draw(canvas);
      }),
    );
    await view.stage.dispose();
    await canvas.dispose();
    // Also removes the canvas of the warm stage in the first round. Its pictures remain usable
    // through `decoded`.
    for (const element of document.querySelectorAll('canvas')) element.remove();
  }
  const figure = (name: string, row: string, atMost: number): Figure => {
    const [ours, limit] = rows[row]!;
    return { name, ours: median(ours), limit: median(limit), atMost };
  };
  return [
    figure('first draw', 'first', 1),
    figure('dragged frame', 'drag', 1),
    figure('dragged selection of all', 'all', 1),
    figure('undo', 'undo', 2),
  ];
}

/** Measures 100 page thumbnails, compared with one canvas of the library for each. */
export async function measureThumbnails(): Promise<Figure> {
  const project = demo.projectOf(Array.from({ length: 100 }, (_, index) => demo.spread(`p${index}`)));
  const store = pictures();
  const target = document.createElement('canvas');
  const width = 200;
  const all = async () => {
    const start = performance.now();
    for (const page of project.pages) {
      await drawPage(target, page, project, demo.context, store, { width });
      target.getContext('2d')!.getImageData(0, 0, 1, 1);
    }
    return performance.now() - start;
  };
  // Loads the pictures before anything counts. `bare` depends on it, because it only peeks into
  // the store and can't wait for a picture.
  await all();

  const bare = async () => {
    const start = performance.now();
    for (const page of project.pages) {
      const zoom = width / page.width;
      const canvas = new fabric.StaticCanvas(undefined, {
        width,
        height: 71,
        enableRetinaScaling: false,
        renderOnAddRemove: false,
      });
      const objects = page.objects.map((record) => {
        const place = { left: (record.left + record.width / 2) * zoom, top: (record.top + record.height / 2) * zoom };
        if (record.elementType === 'text') {
          const type = { fontSize: (record.fontSize * zoom * 2.54) / 72, fontFamily: record.fontFamily };
          return new fabric.Textbox(record.text, { ...place, ...type, width: record.width * zoom });
        }
        if (record.elementType !== 'image') {
          const fill = (record as { fill?: string }).fill;
          return new fabric.Rect({ ...place, width: record.width * zoom, height: record.height * zoom, fill });
        }
        // Has to result in the same address that `drawPage` used, so the requested width is that
        // of the whole picture in thumbnail pixels, not of the visible part.
        const address = store.address(
          { kind: 'photo', name: record.currentImageName!, albumCode: 'bench' },
          record.imageWidth! * zoom,
        );
        const picture = store.peek(address) as HTMLCanvasElement;
        const pixels = picture.width / record.imageWidth!;
        const part = { cropX: record.cropX! * pixels, cropY: record.cropY! * pixels };
        const source = { width: record.width * pixels, height: record.height * pixels };
        return new fabric.FabricImage(picture, {
          ...place,
          ...part,
          ...source,
          scaleX: zoom / pixels,
          scaleY: zoom / pixels,
        });
      });
      canvas.add(...objects);
      canvas.renderAll();
      // Copies to the shared target, so that both sides end with the thumbnail on the same canvas.
      target.getContext('2d')!.drawImage(canvas.getElement(), 0, 0);
      target.getContext('2d')!.getImageData(0, 0, 1, 1);
      await canvas.dispose();
    }
    return performance.now() - start;
  };
  const [mine, theirs]: [number[], number[]] = [[], []];
  for (let round = 0; round < 3; round++) {
    mine.push(await all());
    theirs.push(await bare());
  }
  return { name: 'thumbnails', ours: Math.min(...mine), limit: Math.min(...theirs), atMost: 0.5 };
}

// The script is loaded as a module, whose exports can't be reached from outside. `onStage` waits
// for this name.
Object.assign(window, { measures: { warmUp, openProject, measureDrawing, measureThumbnails, measureMove } });
