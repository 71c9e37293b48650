import { shownTime, type ListedProject } from './project-records';

export type ProjectOrder = 'lastUpdateDate' | 'creationDate' | 'projectName';

/** The customer's search and filters. A search for words applies to all projects, in the shop's order. */
export interface ProjectSearch {
  readonly words: string;
  /** Name of a product; empty for all. */
  readonly product: string;
  /** Name of a theme; empty for all, null for projects without one. */
  readonly theme: string | null;
  /** The shop's order by default. */
  readonly order?: ProjectOrder;
  /** Reverses the order. */
  readonly isTurned?: boolean;
}

export const allProjects: ProjectSearch = { words: '', product: '', theme: '', order: 'lastUpdateDate' };
export const searchFor = (words: string): ProjectSearch => ({ words, product: '', theme: '' });

/** Compares character codes, so that capital letters come before small ones. */
const compare = (a: string, b: string) => Number(a > b) - Number(a < b);

const orders: Readonly<Record<ProjectOrder, (a: ListedProject, b: ListedProject) => number>> = {
  lastUpdateDate: (a, b) => compare(b.entry.lastUpdateDate, a.entry.lastUpdateDate),
  creationDate: (a, b) => compare(a.entry.projectCreationDate, b.entry.projectCreationDate),
  projectName: (a, b) => compare(a.entry.projectName, b.entry.projectName),
};

/** Returns the matching projects in the wanted order. `say` translates the status, which can be searched, too. */
export function findProjects(
  projects: readonly ListedProject[],
  { words, product, theme, order, isTurned }: ProjectSearch,
  say: (key: string) => string,
): readonly ListedProject[] {
  const wanted = words.trim().toLowerCase();
  const found = projects.filter((project) => {
    const { productOnlineText, productCode, projectName, projectCreationDate, themeInfo, ordered } = project.entry;
    const { themeName, themeCode } = themeInfo;
    if (product && productOnlineText !== product) return false;
    if (theme === null ? themeName || themeCode : theme && themeName !== theme) return false;
    if (!wanted) return true;
    const created = ordered === 'Yes' ? projectCreationDate : shownTime(projectCreationDate);
    const fields = [say(project.status), projectName, created, productOnlineText, productCode];
    return fields.some((field) => field.toLowerCase().includes(wanted));
  });
  if (order) found.sort(orders[order]);
  return isTurned ? found.reverse() : found;
}

/** The choices of the filters. Products are sorted by name, themes are in the order of the list. */
export const productsOf = (projects: readonly ListedProject[]): string[] =>
  [...new Set(projects.map(({ entry }) => entry.productOnlineText))].sort(compare);

export const themesOf = (projects: readonly ListedProject[]): string[] =>
  [...new Set(projects.map(({ entry }) => entry.themeInfo.themeName))].filter(Boolean);
