import { HALF_DIGIT, type Mark, type TextMark } from '#web/document/calendar/marks';
import { marksOnPage } from '#web/document/calendar/readable-marks';
import type { ProjectContext } from '#web/document/context';
import { gridMonths, hasMonthGrid } from '#web/document/months';
import { type Page, POINT, type Project } from '#web/document/project';
import type { MonthDrawing } from './month-box';

type Surface = CanvasRenderingContext2D;

/** Returns a function that draws the months of a page, which depend on the page's place in the project. */
export function monthDrawing(page: Page, project: Project, context: ProjectContext): MonthDrawing {
  const months = hasMonthGrid(page) && gridMonths(project);
  return (surface, grid) => {
    const month = months && months.get(grid.elementId);
    const marks = month && marksOnPage(grid, month, page, project, context);
    if (marks) return drawMarks(surface, marks);
    // The month's design or texts couldn't be loaded, so a frame marks its place.
    surface.strokeStyle = '#c6c6c6';
    surface.lineWidth = POINT / 2;
    surface.strokeRect(0, 0, grid.width, grid.height);
  };
}

/** Draws a month with its corner at the origin. Lengths are in centimetres. */
export function drawMarks(surface: Surface, marks: readonly Mark[]): void {
  for (const mark of marks) {
    if (mark.kind === 'text') drawText(surface, mark);
    else if (mark.kind === 'line') {
      surface.strokeStyle = mark.colour;
      surface.lineWidth = mark.lineWidth;
      surface.beginPath();
      surface.moveTo(mark.left, mark.top);
      surface.lineTo(mark.left + mark.width, mark.top + mark.height);
      surface.stroke();
    } else {
      const { left, top, width, height, radius = 0, fill, opacity = 1, stroke, lineWidth = 0 } = mark;
      surface.save();
      surface.globalAlpha *= opacity;
      surface.beginPath();
      surface.roundRect(left, top, width, height, radius);
      if (fill) {
        surface.fillStyle = fill;
        surface.fill();
      }
      if (stroke) {
        surface.strokeStyle = stroke;
        surface.lineWidth = lineWidth;
        surface.stroke();
      }
      surface.restore();
    }
  }
}

function drawText(surface: Surface, { text, face, size, colour, align, ...box }: TextMark): void {
  if (!text) return;
  surface.save();
  const [x, y] = [align === 'left' ? 0 : align === 'right' ? box.width : box.width / 2, box.height / 2];
  surface.translate(box.left + x, box.top + y);
  // Text smaller than a pixel can't be measured, so the font size is in points and the surface converts it to
  // centimetres.
  surface.scale(POINT, POINT);
  surface.font = `${size}px "${face}"`;
  surface.fillStyle = colour;
  surface.textAlign = align;
  surface.textBaseline = 'alphabetic';
  surface.fillText(text, 0, HALF_DIGIT * size);
  surface.restore();
}
