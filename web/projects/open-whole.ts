import type { DataService } from '#web/api/data-service';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { loadLayouts } from '#web/document/layout/load-layouts';
import { productKind } from '#web/document/product-traits';
import type { ProjectAnswers } from './ask-for-project';
import { openCalendar } from './open-calendar';
import { type OpeningEditor, openProject, type OpenProject } from './open-project';

/** `lacksMonths`: why the months of a calendar can't be drawn. It can be ordered all the same, but must not be saved. */
type WholeProject = OpenProject & { readonly lacksMonths?: 'refused' | 'unanswered' };

/**
 * Opens a stored project to show it without an editor, including everything that is needed to draw a calendar's months.
 * Undefined if the project can't be read.
 */
export async function openWhole(
  shop: DataService,
  answers: ProjectAnswers,
  opening: OpeningEditor & { readonly months: MonthGrids },
): Promise<WholeProject | undefined> {
  const opened = await openProject(shop, answers, opening);
  if (!opened || opened.isNew || productKind(opened.context.product.preview) !== 'CALENDAR') return opened;
  // If the shop no longer has the design of a month, another design of the product is shown.
  const isDrawn = !!opened.project.calendar?.look;
  const layouts = isDrawn ? new LayoutIndex([]) : await loadLayouts(shop, opened.context.product.layoutGroupCode);
  const project = await openCalendar(shop, opening.months, opened, layouts);
  return project
    ? { ...opened, project }
    : { ...opened, lacksMonths: opening.months.hasRefusal ? 'refused' : 'unanswered' };
}
