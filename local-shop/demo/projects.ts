/** A project of the demo customer. Its document and thumbnail lie in `projects/` under the same name. */
export interface DemoProject {
  readonly file: string;
  readonly albumCode: string;
  readonly productCode: string;
  readonly projectName: string;
  readonly pageCount: number;
  readonly totalPrints?: number;
  readonly coverCode?: string;
  /** Days since it was saved. */
  readonly age: number;
  /** What happens when it is opened: its pages can't be read, or it has none yet. */
  readonly state?: 'unreadable' | 'named';
}

const project = (
  file: string,
  albumCode: string,
  productCode: string,
  projectName: string,
  pageCount: number,
  age: number,
  more: Partial<DemoProject> = {},
): DemoProject => ({ file, albumCode, productCode, projectName, pageCount, age, ...more });

/** The two formats of one print order. */
export const printOrder = ['28a0a064-7000-4377-a414-4a503561849e', '6ee5fda5-ea35-4363-a234-a27a2439e502'] as const;

/** Newest first. */
export const demoProjects: readonly DemoProject[] = [
  project('norwegen', '80b99ceb-9235-475d-a14a-543328fd5a14', 'PB-A4L-HC', 'Norwegen 2026', 24, 1, {
    coverCode: 'HC-BOARD',
  }),
  project('kalender', 'faab254d-bc8e-4105-a40a-c1e7e0f23ca8', 'WC-A3P', 'Kalender für Oma', 13, 2),
  project('hochzeit', 'd5fe2586-12b9-4c20-a435-a5811d1466c1', 'PB-21-HC', 'Anna & Paul', 16, 9, {
    coverCode: 'HC-BOARD',
  }),
  project('dankeskarte', 'f51d42f4-7fe6-4964-ad55-009c9d708bd5', 'CF-A6P', 'Dankeskarte', 4, 12),
  project('abzuege', printOrder[0], 'PR-10X15', 'Abzüge fürs Album', 1, 20, { totalPrints: 12 }),
  project('abzuege-13x18', printOrder[1], 'PR-13X18', 'Abzüge fürs Album_13 × 18 cm', 1, 20, { totalPrints: 8 }),
  project('leinwand', 'c6d69919-ed7e-430f-ae31-42456da34e54', 'WP-CV-60X40', 'Abend am Strand', 1, 34),
  project('lina', 'b08ff381-c97f-42dc-a613-207418a149c0', 'PB-A5L-SC', 'Lina wird 1', 24, 60, {
    coverCode: 'SC-GLOSS',
  }),
  project('tasse', '0c2ef9d8-57a1-4f15-a53f-4c689cfa7e4f', 'MG-325', 'Tasse mit Hund', 1, 75),
  project('retro', 'efc61690-617f-4a13-a935-97b5f76f17ab', 'RP-9X11', 'Norwegen, retro', 1, 90, { totalPrints: 12 }),
  // Its format is no longer made.
  project('garten', '273fe54d-d6dd-4c6f-a1ee-cc1f54481b27', 'PB-15-HC', 'Unser Garten', 24, 200, {
    coverCode: 'HC-BOARD',
  }),
  project('', 'ba8e2126-dc94-491c-ab70-997eff262488', 'PB-A4L-HC', 'Altes Projekt', 24, 400, { state: 'unreadable' }),
  project('', '64463525-7e2c-4af8-a29d-bf06c2888cca', 'PB-21-HC', 'Idee für Weihnachten', 0, 410, { state: 'named' }),
];
