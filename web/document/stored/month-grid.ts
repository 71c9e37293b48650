import { GridCell, MonthGrid, PageObject } from '../project';
import { cdata, escapeXml, jsonForXml, plainNumber, returnUpto4Decimal as cm } from './xml';
import { PIXEL, Place, StoredNode, WriteNode, Writing, readCommon } from './node';

/**
 * Three editors store a month in three ways: the pro editor its texts and colours, the instant editor a drawing in
 * pixels, the simple editor its settings with a drawing. Each grid stays what it was.
 */
export const writeMonthGrid: WriteNode<MonthGrid> = (grid, place, writing) =>
  isDrawing(grid)
    ? writeDrawing(grid)
    : grid.gridConfig
      ? writeCalendarNode(grid, place)
      : writeTexts(grid, place, writing);

/** Drawings are always stored right above the background. */
export const isDrawing = (object: PageObject): boolean =>
  object.elementType === 'calendar-grid' && !object.gridConfig && !object.calendarType;

const holder = (grid: MonthGrid, { sheet }: Place): string =>
  `<holderX>${cm(grid.left - sheet.left)}</holderX><holderY>${cm(grid.top)}</holderY>` +
  `<holderWidth>${cm(grid.width)}</holderWidth><holderHeight>${cm(grid.height)}</holderHeight>`;

const colours = ['sundayColor', 'sunday2Color', 'holidayColor', 'dateColor'] as const;

const bilingual = '_multi';

const writeTexts = (grid: MonthGrid, place: Place, { isBilingual, cells }: Writing): string =>
  `<gridnode isLocked="false" isEditLocked="false" type="grid" depth="${place.depth}" nodeId="${place.depth + 1}"` +
  ` calendarType="${escapeXml(grid.calendarType)}${isBilingual ? bilingual : ''}">${holder(grid, place)}` +
  colours.map((colour) => `<${colour}>${escapeXml(grid[colour] ?? '')}</${colour}>`).join('') +
  `<node type="values">${cells(grid).map(writeCell).join('')}</node></gridnode>`;

const writeCell = ({ index, typeInternal, text }: GridCell): string =>
  `<cell index="${escapeXml(index)}" typeInternal="${escapeXml(typeInternal)}">${escapeXml(text)}</cell>`;

const writeDrawing = ({ left, top, width, height, svg = '' }: MonthGrid): string =>
  '<node type="calendar-grid" owner="admin" depth="0" nodeId="1" isLocked="false" isEditLocked="false">' +
  `<xpos>${cm(-left / PIXEL)}</xpos><ypos>${cm(-top / PIXEL)}</ypos>` +
  `<width>${cm(width / PIXEL)}</width><height>${cm(height / PIXEL)}</height><gridsvg>${cdata(svg)}</gridsvg></node>`;

const writeCalendarNode = (grid: MonthGrid, place: Place): string =>
  `<node type="calendarNode" depth="${place.depth}" nodeId="${place.depth + 1}" owner="admin"` +
  ` isLocked="${grid.isLocked ?? false}" isEditLocked="${grid.isContentLocked ?? false}" isPrint="true">` +
  `${holder(grid, place)}<holderRotation>${plainNumber(grid.angle)}</holderRotation><name>${escapeXml(grid.name)}</name>` +
  `<calendarData>${cdata(jsonForXml({ gridConfig: grid.gridConfig, eventsByDate: grid.eventsByDate ?? {} }))}</calendarData>` +
  `<svgContent>${cdata(grid.svg ?? '')}</svgContent></node>`;

export function readMonthGrid(node: StoredNode): MonthGrid {
  const isDrawing = node.attribute('type') === 'calendar-grid';
  const { left } = node.sheet;
  const design = node.attribute('calendarType') ?? '';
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
    ...readCalendarData(node.text('calendarData')),
  };
}

const readCell = (cell: Element): GridCell => ({
  index: cell.getAttribute('index') ?? '',
  typeInternal: cell.getAttribute('typeInternal') ?? '',
  text: cell.textContent ?? '',
});

function readCalendarData(json?: string): Pick<MonthGrid, 'gridConfig' | 'eventsByDate'> {
  if (!json) return {};
  const { gridConfig = {}, eventsByDate = {} } = JSON.parse(json) as Pick<MonthGrid, 'gridConfig' | 'eventsByDate'>;
  return { gridConfig, eventsByDate };
}
