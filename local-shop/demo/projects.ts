/** A project of the demo. Its document and thumbnail are in `projects/`, named after `file`. */
export interface DemoProject {
  readonly file: string;
  readonly albumCode: string;
  readonly productCode: string;
  readonly projectName: string;
  readonly pageCount: number;
  readonly totalPrints?: number;
  readonly coverCode?: string;
  /** The editor that saved the project, in the format of save requests. Defaults to the pro editor. */
  readonly appVersion?: string;
  /** Days since the last save. */
  readonly age: number;
  /**
   * For projects that can't be opened normally: the pages are unreadable, or the project is only named and has no pages
   * yet.
   */
  readonly state?: 'unreadable' | 'named';
  /** Email address of the owner. Defaults to the demo customer. */
  readonly owner?: string;
  readonly inCart?: boolean;
  /** People with whom the project is shared, and what they may do besides viewing it. */
  readonly shared?: SharedProject;
}

export interface SharedProject {
  readonly with: readonly string[];
  /** Email addresses of the people who have accepted the invitation. */
  readonly accepted: readonly string[];
  readonly allowEdit?: 'Yes';
  readonly allowDuplicate?: 'Yes';
  readonly allowOrder?: 'Yes';
  readonly textMessages?: string;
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

/** The main projects of the demo, followed by others that fill the lists. */
export const demoProjects: readonly DemoProject[] = [
  project('norwegen', '80b99ceb-9235-475d-a14a-543328fd5a14', 'PB-A4L-HC', 'Norwegen 2026', 24, 1, {
    coverCode: 'HC-BOARD',
  }),
  project('kalender', 'faab254d-bc8e-4105-a40a-c1e7e0f23ca8', 'WC-A3P', 'Kalender für Oma', 13, 2),
  project('hochzeit', 'd5fe2586-12b9-4c20-a435-a5811d1466c1', 'PB-21-HC', 'Anna & Paul', 16, 9, {
    coverCode: 'HC-BOARD',
  }),
  project('familienjahr', '4f0c8a52-6a0e-4c0e-9f55-1c1de4f0a7d1', 'WC-A3P', 'Unser Jahr 2027', 13, 10, {
    appVersion: 'VIREO-LITE_WEB',
  }),
  project('reise', 'b7f4a3c6-2c1b-4d39-8f0a-5d9f6f0c9e12', 'PB-21-HC', 'Norwegen im Quadrat', 16, 11, {
    coverCode: 'HC-BOARD',
    appVersion: 'VIREO-LITE_WEB',
  }),
  project('dankeskarte', 'f51d42f4-7fe6-4964-ad55-009c9d708bd5', 'CF-A6P', 'Dankeskarte', 4, 12),
  project('abzuege', printOrder[0], 'PR-10X15', 'Abzüge fürs Album', 1, 20, {
    totalPrints: 12,
    appVersion: 'VIREO-INSTANT_WEB',
  }),
  project('abzuege-13x18', printOrder[1], 'PR-13X18', 'Abzüge fürs Album_13 × 18 cm', 1, 20, {
    totalPrints: 8,
    appVersion: 'VIREO-INSTANT_WEB',
  }),
  project('leinwand', 'c6d69919-ed7e-430f-ae31-42456da34e54', 'WP-CV-60X40', 'Abend am Strand', 1, 34),
  project('lina', 'b08ff381-c97f-42dc-a613-207418a149c0', 'PB-A5L-SC', 'Lina wird 1', 24, 60, {
    coverCode: 'SC-GLOSS',
  }),
  project('tasse', '0c2ef9d8-57a1-4f15-a53f-4c689cfa7e4f', 'MG-325', 'Tasse mit Hund', 1, 75),
  project('retro', 'efc61690-617f-4a13-a935-97b5f76f17ab', 'RP-9X11', 'Norwegen, retro', 1, 90, { totalPrints: 12 }),
  // This project's format is no longer made.
  project('garten', '273fe54d-d6dd-4c6f-a1ee-cc1f54481b27', 'PB-15-HC', 'Unser Garten', 24, 200, {
    coverCode: 'HC-BOARD',
  }),
  project('', 'ba8e2126-dc94-491c-ab70-997eff262488', 'PB-A4L-HC', 'Altes Projekt', 24, 400, { state: 'unreadable' }),
  project('', '64463525-7e2c-4af8-a29d-bf06c2888cca', 'PB-21-HC', 'Idee für Weihnachten', 0, 410, { state: 'named' }),
  project('lina-jahr', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c01', 'PB-21-HC', 'Ein Jahr mit Lina', 16, 3, {
    coverCode: 'HC-BOARD',
    inCart: true,
  }),
  project('rezepte', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c02', 'PB-A4L-RB', 'Rezepte von Oma', 20, 6),
  project('apfelbaum', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c03', 'PB-21-HC', 'Der Apfelbaum', 16, 11, {
    coverCode: 'HC-PADDED',
  }),
  project('familienplaner', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c04', 'WC-A4P', 'Küchenkalender 2027', 13, 14),
  project('elternbuch', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c05', 'PB-A4P-HC', 'Anna & Paul, für die Eltern', 24, 16, {
    coverCode: 'HC-BOARD',
    shared: {
      with: ['felix@example.com', 'oma@example.com'],
      accepted: ['felix@example.com'],
      allowDuplicate: 'Yes',
      allowOrder: 'Yes',
    },
  }),
  project('umzug', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c06', 'CP-A6L', 'Wir sind umgezogen', 2, 25),
  project('papa', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c07', 'CF-A6P', 'Karte für Papa', 4, 31),
  project('fjord-acryl', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c08', 'WP-CV-60X40', 'Fjord fürs Wohnzimmer', 1, 44),
  project('ski', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c09', 'PB-A5L-SC', 'Skiwochenende', 24, 120, {
    coverCode: 'SC-GLOSS',
  }),
  project('tiere', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c10', 'PB-A5L-SC', 'Alle unsere Tiere', 24, 150, {
    coverCode: 'SC-GLOSS',
  }),
  project('stadt', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c11', 'PB-A4L-HC', 'Stadt bei Nacht', 24, 230, {
    coverCode: 'HC-BOARD',
  }),
  project(
    'alles',
    '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c12',
    'PB-A4L-HC',
    'Drei Jahre in einem Buch: 2024, 2025 und 2026 (mit allen Fotos, dritte Fassung)',
    48,
    260,
    { coverCode: 'HC-BOARD' },
  ),
  project('kueche-2026', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c13', 'WC-A3P', 'Kalender für Oma, voriges Jahr', 13, 370),
  project('klassenfahrt', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c14', 'PB-A5L-SC', 'Klassenfahrt ans Meer', 24, 5, {
    coverCode: 'SC-GLOSS',
    owner: 'felix@example.com',
    shared: {
      with: ['clara@example.com'],
      accepted: ['clara@example.com'],
      textMessages: 'Nur zum Ansehen, bestellt wird am Freitag.',
    },
  }),
  project('chor', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c15', 'PB-21-HC', 'Sommerfest vom Chor', 16, 8, {
    coverCode: 'HC-BOARD',
    owner: 'felix@example.com',
    shared: {
      with: ['clara@example.com', 'nora@example.com'],
      accepted: ['clara@example.com'],
      allowEdit: 'Yes',
      textMessages: 'Wer noch Bilder hat: gern dazulegen!',
    },
  }),
  project('bootstour', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c16', 'WC-A4P', 'Bootskalender', 13, 12, {
    owner: 'felix@example.com',
    shared: { with: ['clara@example.com'], accepted: ['clara@example.com'], allowOrder: 'Yes' },
  }),
  project('vorlage', '5b0c8f0e-6a1d-4f0e-9c55-1d2f3a4b5c17', 'PB-A4P-HC', 'Vorlage Hochzeitsbuch', 24, 2, {
    coverCode: 'HC-BOARD',
    owner: 'dora@example.com',
    shared: {
      with: ['clara@example.com'],
      accepted: [],
      allowEdit: 'Yes',
      allowDuplicate: 'Yes',
      allowOrder: 'Yes',
      textMessages: 'Zum Ausprobieren. Sag Bescheid, wenn etwas fehlt.',
    },
  }),
];
