type Area = readonly [x: number, y: number, width: number, height: number];
type Style = Readonly<Record<string, string | number>>;

/** A text of the grid. Its box is in percent: of the whole grid for titles, of a cell for days and dates. */
const text = (typeInternal: string, [xpos, ypos, width, height]: Area, fontsize: number, style: Style = {}) => ({
  type: 'text',
  typeInternal,
  xpos,
  ypos,
  width,
  height,
  title: '',
  fontcolor: '1c1c1c',
  fontfamilly: 'InstrumentSans-Regular',
  fontsize,
  fontweight: 'normal',
  align: 'center',
  ...style,
});

const [ink, quiet, pale, red, paleRed] = ['1c1c1c', '8a8a8a', 'b3b3b3', 'a33a2c', 'c98b82'];
const bold = { fontfamilly: 'InstrumentSans-Bold', fontweight: 'bold' };
const lora = { fontfamilly: 'Lora-Regular' };

const month = (box: Area, size: number, style: Style = {}) =>
  text('text_month', box, size, { align: 'left', fontcolor: ink, ...bold, ...style });
const secondMonth = (box: Area, size: number, style: Style = {}) =>
  text('text_month2', box, size, { align: 'left', fontcolor: quiet, ...style });
const year = (box: Area, size: number, style: Style = {}) =>
  text('text_year', box, size, { align: 'right', fontcolor: quiet, ...style });

type Title = ReturnType<typeof text>;

interface Look {
  readonly group: string;
  readonly name: string;
  /** Area of the days, below the titles. */
  readonly area: Area;
  /** Font sizes of the weekdays and dates, in points. In smaller grids, the boxes limit the font size. */
  readonly sizes: readonly [day: number, date: number];
  /**
   * Areas of the date and of the customer's entries within the cell of a day. If missing, the cell only has room for
   * the date.
   */
  readonly notes?: { readonly date: Area; readonly event: Area; readonly align?: string };
  readonly titles: readonly Title[];
  /** Titles of a calendar in two languages. */
  readonly bothTitles: readonly Title[];
  readonly face?: Style;
  readonly lines?: 1;
  /** For months in a single column or row instead of weeks. */
  readonly order?: {
    readonly colCount: number;
    readonly rowCount: number;
    readonly prio: string;
    readonly dayPos: string;
  };
}

const below = { date: [0, 0, 100, 84], event: [1, 68, 98, 30] } satisfies Look['notes'];
const beside = { date: [0, 0, 50, 100], event: [52, 0, 48, 100], align: 'left' } satisfies Look['notes'];

const weeks = { colCount: 7, rowCount: 7, prio: 'day', dayPos: 'top' };
const middle = { align: 'center' };
const thin = { fontweight: 'normal' };

const looks: Readonly<Record<string, Look>> = {
  CLR_DaysOnTop: {
    group: 'CLEAR',
    name: 'Linea',
    area: [0, 20, 100, 80],
    sizes: [18, 38],
    notes: below,
    titles: [month([4, 0, 66, 18], 60), year([70, 5, 26, 11], 30)],
    bothTitles: [month([4, 0, 44, 18], 60), secondMonth([50, 5, 28, 11], 30), year([78, 5, 18, 11], 30)],
  },
  CLR_DaysOnLeft: {
    group: 'CLEAR',
    name: 'Linea',
    area: [0, 9, 100, 91],
    sizes: [14, 17],
    notes: beside,
    order: { colCount: 1, rowCount: 31, prio: 'date', dayPos: 'left' },
    titles: [month([0, 0, 100, 5], 40, middle), year([0, 5, 100, 2.5], 18, middle)],
    bothTitles: [
      month([0, 0, 100, 4], 36, middle),
      secondMonth([0, 3.8, 100, 2.5], 20, middle),
      year([0, 6.2, 100, 2], 14, middle),
    ],
  },
  LIN_DaysOnTop: {
    group: 'SERIF',
    name: 'Serifa',
    area: [0, 20, 100, 80],
    sizes: [16, 34],
    face: lora,
    lines: 1,
    notes: below,
    titles: [month([0, 0, 100, 18], 56, { ...middle, ...lora, ...thin })],
    bothTitles: [
      month([0, 0, 49, 18], 44, { align: 'right', ...lora, ...thin }),
      secondMonth([51, 0, 49, 18], 44, lora),
    ],
  },
  STR_DaysOnTop: {
    group: 'STRIP',
    name: 'Banda',
    area: [0, 48, 100, 52],
    sizes: [11, 17],
    order: { colCount: 31, rowCount: 2, prio: 'date', dayPos: 'top' },
    titles: [month([0.6, 0, 60, 44], 48), year([70, 10, 29.4, 28], 28)],
    bothTitles: [month([0.6, 0, 30, 44], 48), secondMonth([31, 10, 40, 28], 28), year([79, 10, 20.4, 28], 28)],
  },
  MIN_DaysOnTop: {
    group: 'SMALL',
    name: 'Piccolo',
    area: [0, 20, 100, 80],
    sizes: [10, 17],
    titles: [month([4, 0, 94, 18], 24)],
    bothTitles: [month([4, 0, 54, 18], 24), secondMonth([58, 3, 38, 12], 15, { align: 'right' })],
  },
};

/** Every month grid, once for one language and once for two. The code of a grid for two languages ends in "_multi". */
export const monthGrids = Object.entries(looks).flatMap(([code, look]) =>
  [false, true].map((hasTwoLanguages) => ({
    themeCode: hasTwoLanguages ? `${code}_multi` : code,
    groupCode: look.group,
    groupTitle: look.name,
    json: JSON.stringify(template(look, hasTwoLanguages)),
  })),
);

function template(
  { area, sizes, titles, bothTitles, face = {}, lines, notes, order = weeks }: Look,
  hasTwoLanguages: boolean,
) {
  const [day, date] = sizes;
  const whole: Area = [0, 0, 100, 100];
  const head: Area = hasTwoLanguages ? whole : [0, 15, 100, 55];
  const lower: Area = [0, 50, 100, 100];
  const place = notes?.date ?? whole;
  const cell = (type: string, ...node: Title[]) => ({ type, node });
  const second = (name: string, fontcolor: string) =>
    hasTwoLanguages ? [text(name, lower, day, { fontcolor, ...face })] : [];
  const [xpos, ypos, width, height] = area;
  return {
    node: {
      grid: {
        xpos,
        ypos,
        width,
        height,
        gridBorderColor: 'ffffff',
        gridBorderThickness: 0,
        gridLineThicknessHor: lines ?? 0,
        gridLineColorHor: 'd9d9d9',
        gridLineThicknessVer: 0,
        gridLineColorVer: 'd9d9d9',
      },
      node: [
        // The last two of the eight digits make the grid transparent, so that the page's background is visible.
        {
          type: 'background',
          typeInternal: 'gridbg',
          xpos: 0,
          ypos: 0,
          width: 100,
          height: 100,
          colorCode: 'ffffff00',
          alpha: 1,
        },
        ...(hasTwoLanguages ? bothTitles : titles),
      ],
      cell: [
        cell('Day', text('dayText', head, day, { fontcolor: quiet, ...face }), ...second('dayText2', pale)),
        cell(
          'Day_sunday',
          text('dayText_sunday', head, day, { fontcolor: red, ...face }),
          ...second('dayText_sunday2', paleRed),
        ),
        cell('date', text('dateText', place, date, face)),
        cell('date_sunday', text('dateSunday', place, date, { fontcolor: red, ...face })),
        cell('Holiday', text('holidayText', place, date, { fontcolor: red, ...face })),
        ...(notes
          ? [cell('Event', text('eventText', notes.event, 12, { ...face, align: notes.align ?? 'center' }))]
          : []),
      ],
      ...order,
    },
  };
}
