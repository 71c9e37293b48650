/*
 * Collects layouts, fonts and calendar data in two steps, because the layouts tell which month
 * designs are needed.
 */
import type { DataService } from '#web/api/data-service';
import { loadFaces } from '#web/canvas/texts/faces';
import { textSize } from '#web/canvas/texts/text-layout';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import type { ProductInfo } from '#web/document/context';
import type { Automatic } from '#web/document/layout/add-photos';
import { monthLook } from '#web/document/layout/layout-index';
import { layoutsOf } from '#web/document/layout/product-layouts';
import type { Project } from '#web/document/project';

/** Loads everything that `convertToProduct` needs to lay out a project for another product. */
export async function loadForConversion(
  shop: DataService,
  project: Project,
  product: ProductInfo,
  months?: MonthGrids,
): Promise<Automatic> {
  // None of these needs another's result, so they load together. Only the layouts are kept from
  // the answer; the faces and month texts are loaded for their effect.
  const [layouts] = await Promise.all([
    layoutsOf(shop, product, project),
    loadFaces(project.pages.flatMap(({ objects }) => objects)),
    project.calendar && months?.loadTexts(project.calendar),
  ]);
  // Has to follow the layouts. Without `months`, nothing is loaded here.
  await months?.loadDesigns(layouts.all.map((layout) => monthLook(layout) ?? ''));
  return { layouts, random: Math.random, measure: textSize };
}
