/*
 * Converts the grid of a calendar month between the project and three stored forms: a `gridnode`
 * with the texts of its cells, a `calendar-grid` node with a drawing, and a `calendarNode` with a
 * drawing and the month's settings. `writeMonthGrid` chooses the form, and `readMonthGrid` reads
 * all three, telling them apart by type and tag. Texts and drawings both come from `marks`, or
 * else from what the grid already holds. Lengths are centimetres, except in a `calendar-grid`,
 * which has pixels and positions with the opposite sign.
 */
import { unusualConfig } from '../calendar/drawn/own-colours';
import { marksSvg } from '../calendar/drawn/svg';
import { cellsOf } from '../calendar/marks';
import type { GridCell, MonthGrid } from '../project';
import { type StoredMonth, storedMonth } from './drawn-month';
import {
  PIXEL,
  type NodePlace,
  type StoredNode,
  linkAttributes,
  type WriteNode,
  type Writing,
  readCommon,
} from './node';
import { cdata, escapeXml, jsonForXml, plainNumber, returnUpto4Decimal as cm } from './xml';

/**
 * Writes a month. In a design of the shop, it is stored with its texts and colours. A month that the program draws
 * itself is stored as a drawing; the simple editor also gets its settings and entries.
 */
export const writeMonthGrid: WriteNode<MonthGrid> = (grid, place, writing) => {
  if (grid.calendarType && !writing.project.calendar?.look)
    return isRecoloured(grid, writing) ? writeDrawing(grid, place, writing) : writeTexts(grid, place, writing);
  // Only this case asks for the editor: a month in a design of the shop is stored alike for all of
  // them.
  return writing.isSimple ? writeCalendarNode(grid, place, writing) : writeDrawing(grid, place, writing);
};

/**
 * Whether a month has other colours than its design, to be readable on a dark page. It is then stored as a drawing as
 * well, because the texts have no colours for its name and weekdays.
 */
function isRecoloured(grid: MonthGrid, { project: { calendar }, context, months, marks }: Writing): boolean {
  const [month, shown] = [months.get(grid.elementId), marks(grid)];
  // With nothing to compare, a grid that has a drawing is stored as a drawing, and any other as
  // texts.
  if (!shown || !month || !calendar) return !!grid.svg;
  // Compares the arrays themselves, not their contents, so `marks` has to return the very array of
  // `monthMarks` for unchanged colours. An equal copy would count as recoloured.
  return shown !== context.monthMarks?.(grid, month, calendar);
}

/**
 * The left edge is relative to the sheet: a grid at 32 on a half that begins at 30 gets a
 * `holderX` of 2, and `readMonthGrid` adds the 30 again.
 */
const holder = (grid: MonthGrid, { sheet }: NodePlace): string =>
  `<holderX>${cm(grid.left - sheet.left)}</holderX><holderY>${cm(grid.top)}</holderY>` +
  `<holderWidth>${cm(grid.width)}</holderWidth><holderHeight>${cm(grid.height)}</holderHeight>`;

/**
 * Each name is both a property of the grid and a tag in the document, so the writers and the
 * reader share this list.
 */
const colours = ['sundayColor', 'sunday2Color', 'holidayColor', 'dateColor'] as const;

/**
 * A missing colour becomes an empty element, which `StoredNode.text` reads as `undefined` again.
 */
const writeColour = (grid: MonthGrid, colour: (typeof colours)[number]): string =>
  `<${colour}>${escapeXml(grid[colour] ?? '')}</${colour}>`;

/**
 * Ends the design's code in a calendar with two languages. The reader only cuts it off in such a
 * calendar, so a code that happens to end like this stays whole elsewhere.
 */
const bilingual = '_multi';

const writeTexts = (grid: MonthGrid, place: NodePlace, { isBilingual, marks }: Writing): string => {
  const shown = marks(grid);
  // If the month can't be drawn, the cells that were read are written back, so that its texts
  // aren't lost.
  const cells = shown ? cellsOf(shown) : (grid.cells ?? []);
  return (
    `<gridnode isLocked="false" isEditLocked="false" type="grid" depth="${place.depth}" nodeId="${place.depth + 1}"` +
    ` calendarType="${escapeXml(grid.calendarType)}${isBilingual ? bilingual : ''}"${linkAttributes(grid, place)}>` +
    holder(grid, place) +
    colours.map((colour) => writeColour(grid, colour)).join('') +
    `<node type="values">${cells.map(writeCell).join('')}</node></gridnode>`
  );
};

const writeCell = ({ index, typeInternal, text }: GridCell): string =>
  `<cell index="${escapeXml(index)}" typeInternal="${escapeXml(typeInternal)}">${escapeXml(text)}</cell>`;

/** The current drawing of the month, or the stored one if the month can't be drawn. */
function svgOf(grid: MonthGrid, { marks }: Writing): string {
  const shown = marks(grid);
  return shown ? marksSvg(shown, grid) : (grid.svg ?? '');
}

/** The design of a drawn month: the base of its colours, or kept for a calendar that is no longer drawn. */
const design = ({ calendarType }: MonthGrid): string =>
  calendarType ? ` calendarType="${escapeXml(calendarType)}"` : '';

const writeDrawing = (grid: MonthGrid, place: NodePlace, writing: Writing): string => {
  const { left, top, width, height, angle, name } = grid;
  const month = writing.months.get(grid.elementId);
  // The month counts from 0 in the project and from 1 here, so 0 is stored as 1. Month and year
  // replace those in the grid's settings, and the other settings stay.
  const gridConfig = month ? { ...grid.gridConfig, month: month.month + 1, year: month.year } : grid.gridConfig;
  return (
    `<node type="calendar-grid" owner="admin" depth="${place.depth}" nodeId="${place.depth + 1}"` +
    ` isLocked="false" isEditLocked="false"${design(grid)}${linkAttributes(grid, place)}>` +
    `<xpos>${cm(-left / PIXEL)}</xpos><ypos>${cm(-top / PIXEL)}</ypos>` +
    `<width>${cm(width / PIXEL)}</width><height>${cm(height / PIXEL)}</height>` +
    (angle ? `<holderRotation>${plainNumber(angle)}</holderRotation>` : '') +
    (name ? `<name>${escapeXml(name)}</name>` : '') +
    colours.map((colour) => (grid[colour] ? writeColour(grid, colour) : '')).join('') +
    (gridConfig ? `<calendarData>${cdata(jsonForXml({ gridConfig }))}</calendarData>` : '') +
    `<gridsvg>${cdata(svgOf(grid, writing))}</gridsvg></node>`
  );
};

const writeCalendarNode = (grid: MonthGrid, place: NodePlace, writing: Writing): string => {
  const { context, months, project } = writing;
  const { calendar } = project;
  const month = months.get(grid.elementId);
  const own = { config: grid.gridConfig, startWeekOn: calendar && context.startWeekOn?.(calendar) };
  // Without a calendar or a month there is nothing to derive entries from, so only the grid's own
  // settings are stored.
  const data = calendar && month ? storedMonth(month, calendar, own) : { gridConfig: grid.gridConfig };
  // Only the first hyphen is replaced: a key of `2025-3` would give `calendar-grid-2025_3`.
  const name = month ? `calendar-grid-${String(data.gridConfig?.['monthKey']).replace('-', '_')}` : grid.name;
  return (
    `<node type="calendarNode" depth="${place.depth}" nodeId="${place.depth + 1}" owner="admin"` +
    ` isLocked="${grid.isLocked ?? false}" isEditLocked="${grid.isContentLocked ?? false}" isPrint="true"` +
    `${design(grid)}${linkAttributes(grid, place)}>${holder(grid, place)}` +
    `<holderRotation>${plainNumber(grid.angle)}</holderRotation><name>${escapeXml(name)}</name>` +
    `<calendarData>${cdata(jsonForXml(data))}</calendarData>` +
    `<svgContent>${cdata(svgOf(grid, writing))}</svgContent></node>`
  );
};

export function readMonthGrid(node: StoredNode): MonthGrid | undefined {
  const isDrawing = node.attribute('type') === 'calendar-grid';
  // The lengths of older drawings are pixels of a window whose size is unknown.
  if (isDrawing && node.reading.isOlder) return undefined;
  const { left } = node.sheet;
  const design = node.attribute('calendarType') ?? '';
  // The opacity is reset because these forms store no `alpha`, which `readCommon` takes for a
  // transparent object. Subtracting from 0 turns the sign without making a missing position -0: an
  // `xpos` of -72 gives 72 pixels, or 2.54 cm. Positions of a `calendar-grid` are written without
  // the sheet's left edge, so it isn't added here either.
  return {
    ...readCommon(node, 'admin'),
    elementType: 'calendar-grid',
    opacity: undefined,
    left: isDrawing ? (0 - node.number('xpos')) * PIXEL : node.number('holderX') + left,
    top: isDrawing ? (0 - node.number('ypos')) * PIXEL : node.number('holderY'),
    width: isDrawing ? node.number('width') * PIXEL : node.number('holderWidth'),
    height: isDrawing ? node.number('height') * PIXEL : node.number('holderHeight'),
    angle: node.number('holderRotation'),
    calendarType: node.reading.isBilingual && design.endsWith(bilingual) ? design.slice(0, -bilingual.length) : design,
    ...Object.fromEntries(colours.map((colour) => [colour, node.text(colour)])),
    cells:
      node.element.tagName === 'gridnode' ? [...node.element.getElementsByTagName('cell')].map(readCell) : undefined,
    svg: node.text('gridsvg') ?? node.text('svgContent'),
    gridConfig: readConfig(node),
  };
}

const readCell = (cell: Element): GridCell => ({
  index: cell.getAttribute('index') ?? '',
  typeInternal: cell.getAttribute('typeInternal') ?? '',
  text: cell.textContent ?? '',
});

function readConfig(node: StoredNode): MonthGrid['gridConfig'] {
  // A node without data is read like an empty object and gets no settings.
  const { gridConfig } = JSON.parse(node.text('calendarData') ?? '{}') as Partial<StoredMonth>;
  return gridConfig && unusualConfig(gridConfig, node.reading.look ?? { style: '' });
}
