import { ProjectContext } from '#web/document/context';
import { Page, Project } from '#web/document/project';
import { MonthDrawing } from './month-box';

/** How the month grids of a page are drawn, whose month follows from the page's place in the project. */
export function monthDrawing(_page: Page, _project: Project, _context: ProjectContext): MonthDrawing {
  return (surface, grid) => {
    surface.strokeStyle = grid.dateColor ?? '#777777';
    surface.lineWidth = 0.02;
    surface.strokeRect(0, 0, grid.width, grid.height);
  };
}
