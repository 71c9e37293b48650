import type { FabricObject } from 'fabric';
import type { ProjectContext } from '#web/document/context';
import { hasMonthGrid } from '#web/document/months';
import { type Fixture, fixtures } from '#web/document/pages/fixtures';
import type { Page, Project } from '#web/document/project';
import { lookAtOrnaments } from '#web/photos/pictures/ornament-colours';
import type { Pictures } from '#web/photos/pictures/pictures';
import { FixtureBox, isHelp, withFixtures } from './objects/fixture-box';
import { makeLive } from './objects/live';
import { MonthBox } from './objects/month-box';
import { monthDrawing } from './objects/month-grid';
import { PictureBox } from './objects/picture-box';
import { loadPictures } from './objects/picture-loading';
import { loadFaces } from './texts/faces';

export interface PageDrawing {
  /** Width of the drawing in pixels. */
  readonly width: number;
  /** Aborts the drawing when a newer one has made it useless. Nothing is drawn then. */
  readonly signal?: AbortSignal;
  /** Decides which objects are drawn. All of them by default. */
  readonly only?: (object: Page['objects'][number]) => boolean;
  /** Leaves areas without objects transparent instead of white. */
  readonly isClear?: boolean;
  /** Leaves out the maker's logos. */
  readonly isUnsigned?: boolean;
}

/** Draws a page as it will be printed, including the bleed. Returns the names of pictures that couldn't be loaded. */
export async function drawPage(
  target: HTMLCanvasElement,
  page: Page,
  project: Project,
  context: ProjectContext,
  pictures: Pictures,
  { width, signal, only, isClear, isUnsigned }: PageDrawing,
): Promise<string[]> {
  const zoom = width / page.width;
  // The colours of ornaments have to be known, so that dates are readable on them, too.
  if (hasMonthGrid(page)) await lookAtOrnaments(pictures, page.objects);
  const records = only ? page.objects.filter(only) : page.objects;
  await loadFaces(records);
  const objects = records.map((record) => makeLive(record, context.form));
  const boxes = objects.filter((object) => object instanceof PictureBox);
  const [under, over] = [new FixtureBox(), new FixtureBox()];
  const release = pictures.hold(() => [...boxes, under, over]);
  try {
    const loading = boxes.flatMap((box) => loadPictures(box, pictures, context, zoom) ?? []);
    const drawn = fixtures(page, project, context.product);
    const isLogo = ({ picture }: Fixture) => picture?.folder === 'logos';
    const wanted = (list: readonly Fixture[]) =>
      list.filter((fixture) => !isHelp(fixture) && !(isUnsigned && isLogo(fixture)));
    await Promise.all([
      under.show(wanted(drawn.under), page, pictures, zoom),
      over.show(wanted(drawn.over), page, pictures, zoom),
    ]);
    const failed = (await Promise.all(loading)).flat();
    if (signal?.aborted) return failed;
    target.width = Math.round(width);
    target.height = Math.round(page.height * zoom);
    const surface = target.getContext('2d')!;
    if (!isClear) {
      surface.fillStyle = '#ffffff';
      surface.fillRect(0, 0, target.width, target.height);
    }
    surface.scale(zoom, zoom);
    const drawing = monthDrawing(page, project, context);
    for (const object of withFixtures<FabricObject>(records, objects, under, over)) {
      if (object instanceof MonthBox) object.drawing = drawing;
      object.render(surface);
    }
    return failed;
  } finally {
    release();
  }
}
