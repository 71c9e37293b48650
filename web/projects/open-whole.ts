import type { DataService } from '#web/api/data-service';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { loadLayouts } from '#web/document/layout/load-layouts';
import { productKind } from '#web/document/product-traits';
import type { ProjectAnswers } from './ask-for-project';
import { openCalendar } from './open-calendar';
import { type OpeningEditor, openProject, type OpenProject } from './open-project';

/**
 * A stored project as it is shown without an editor, a calendar with all that its months are drawn with. `unanswered` where
 * the shop doesn't say that, nothing where the project can't be read.
 */
export async function openWhole(
  shop: DataService,
  answers: ProjectAnswers,
  opening: OpeningEditor & { readonly months: MonthGrids },
): Promise<OpenProject | 'unanswered' | undefined> {
  const opened = openProject(answers, opening);
  if (!opened || opened.isNew || productKind(opened.context.product.preview) !== 'CALENDAR') return opened;
  // A month whose design the shop no longer has is shown in another one of the product's.
  const isDrawn = !!opened.project.calendar?.look;
  const layouts = isDrawn ? new LayoutIndex([]) : await loadLayouts(shop, opened.context.product.layoutGroupCode);
  const project = await openCalendar(shop, opening.months, opened, layouts);
  return project ? { ...opened, project } : 'unanswered';
}
