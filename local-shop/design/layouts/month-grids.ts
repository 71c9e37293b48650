type Area = readonly [x: number, y: number, width: number, height: number];
type Style = Readonly<Record<string, string | number>>;

/** A text of the grid. Its box is in percent: of the whole grid for titles, of a cell for days and dates. */
const text = (typeInternal: string, [xpos, ypos, width, height]: Area, fontsize: number, style: Style = {}) => ({
  type: 'text',
  typeInternal,
  ...{ xpos, ypos, width, height },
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
  text('text_month', box, size, { align: 'left', fontcolor: ink!, ...bold, ...style });
const secondMonth = (box: Area, size: number, style: Style = {}) =>
  text('text_month2', box, size, { align: 'left', fontcolor: quiet!, ...style });
const year = (box: Area, size: number, style: Style = {}) =>
  text('text_year', box, size, { align: 'right', fontcolor: quiet!, ...style });

type Title = ReturnType<typeof text>;

interface Look {
  readonly group: string;
  readonly name: string;
  /** Where the days lie below the titles. */
  readonly area: Area;
  /** Sizes of the weekdays and the dates, in points. */
  readonly sizes: readonly [day: number, date: number];
  readonly titles: readonly Title[];
  /** Titles of a calendar in two languages. */
  readonly bothTitles: readonly Title[];
  readonly face?: Style;
  readonly lines?: 1;
  /** One column or one line instead of weeks. */
  readonly order?: {
    readonly colCount: number;
    readonly rowCount: number;
    readonly prio: string;
    readonly dayPos: string;
  };
}

const weeks = { colCount: 7, rowCount: 7, prio: 'day', dayPos: 'top' };
const middle = { align: 'center' };
const thin = { fontweight: 'normal' };

const looks: Readonly<Record<string, Look>> = {
  CLR_DaysOnTop: {
    ...{ group: 'CLEAR', name: 'Linea', area: [0, 22, 100, 78], sizes: [8, 14] },
    titles: [month([2, 0, 70, 20], 22), year([70, 0, 28, 20], 22)],
    bothTitles: [month([2, 0, 45, 20], 20), secondMonth([48, 0, 30, 20], 13), year([78, 0, 20, 20], 13)],
  },
  CLR_DaysOnLeft: {
    ...{ group: 'CLEAR', name: 'Linea', area: [0, 9, 100, 91], sizes: [8, 10] },
    order: { colCount: 1, rowCount: 31, prio: 'date', dayPos: 'left' },
    titles: [month([0, 0, 100, 5], 16, middle), year([0, 4.5, 100, 3], 9, middle)],
    bothTitles: [
      month([0, 0, 100, 4], 14, middle),
      secondMonth([0, 3.6, 100, 3], 9, middle),
      year([0, 6.2, 100, 2.4], 8, middle),
    ],
  },
  LIN_DaysOnTop: {
    ...{ group: 'SERIF', name: 'Serifa', area: [0, 22, 100, 78], sizes: [8, 14], face: lora, lines: 1 },
    titles: [month([0, 0, 100, 19], 22, { ...middle, ...lora, ...thin })],
    bothTitles: [
      month([0, 0, 49, 19], 19, { align: 'right', ...lora, ...thin }),
      secondMonth([51, 0, 49, 19], 19, lora),
    ],
  },
  STR_DaysOnTop: {
    ...{ group: 'STRIP', name: 'Banda', area: [0, 48, 100, 52], sizes: [5, 8] },
    order: { colCount: 31, rowCount: 2, prio: 'date', dayPos: 'top' },
    titles: [month([0.6, 0, 60, 44], 17), year([70, 0, 29.4, 44], 17)],
    bothTitles: [month([0.6, 0, 30, 44], 17), secondMonth([31, 0, 40, 44], 12), year([79, 0, 20.4, 44], 12)],
  },
  MIN_DaysOnTop: {
    ...{ group: 'SMALL', name: 'Piccolo', area: [0, 20, 100, 80], sizes: [7, 11] },
    titles: [month([2, 0, 96, 18], 18)],
    bothTitles: [month([2, 0, 55, 18], 16), secondMonth([57, 0, 42, 18], 11, { align: 'right' })],
  },
};

/** Each look of a month for one language, then for two: its code has "_multi" behind it. */
export const monthGrids = Object.entries(looks).flatMap(([code, look]) =>
  [false, true].map((hasTwoLanguages) => ({
    themeCode: hasTwoLanguages ? `${code}_multi` : code,
    groupCode: look.group,
    groupTitle: look.name,
    json: JSON.stringify(template(look, hasTwoLanguages)),
  })),
);

function template(
  { area, sizes, titles, bothTitles, face = {}, lines, order = weeks }: Look,
  hasTwoLanguages: boolean,
) {
  const [day, date] = sizes;
  const whole: Area = [0, 0, 100, 100];
  const below: Area = [0, 50, 100, 100];
  const cell = (type: string, ...node: Title[]) => ({ type, node });
  const second = (name: string, fontcolor: string) =>
    hasTwoLanguages ? [text(name, below, day, { fontcolor, ...face })] : [];
  const [xpos, ypos, width, height] = area;
  return {
    node: {
      grid: {
        ...{ xpos, ypos, width, height },
        gridBorderColor: 'ffffff',
        gridBorderThickness: 0,
        gridLineThicknessHor: lines ?? 0,
        gridLineColorHor: 'd9d9d9',
        gridLineThicknessVer: 0,
        gridLineColorVer: 'd9d9d9',
      },
      node: [
        // The last two of the eight digits make it see-through, so that any page shows behind.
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
        cell('Day', text('dayText', whole, day, { fontcolor: quiet!, ...face }), ...second('dayText2', pale!)),
        cell(
          'Day_sunday',
          text('dayText_sunday', whole, day, { fontcolor: red!, ...face }),
          ...second('dayText_sunday2', paleRed!),
        ),
        cell('date', text('dateText', whole, date, face)),
        cell('date_sunday', text('dateSunday', whole, date, { fontcolor: red!, ...face })),
        cell('Holiday', text('holidayText', whole, date, { fontcolor: red!, ...face })),
      ],
      ...order,
    },
  };
}
