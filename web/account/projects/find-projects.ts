import { shownTime, type ListedProject } from './project-records';

export type ProjectOrder = 'lastUpdateDate' | 'creationDate' | 'projectName';

/** What the customer looks for. Looking for words begins anew among all projects, in the shop's order. */
export interface ProjectSearch {
  readonly words: string;
  /** Name of a product; empty for all. */
  readonly product: string;
  /** Name of a theme; empty for all, null for projects without one. */
  readonly theme: string | null;
  /** Missing: as the shop lists them. */
  readonly order?: ProjectOrder;
  /** Turns the order round: the last project first. */
  readonly isTurned?: boolean;
}

export const allProjects: ProjectSearch = { words: '', product: '', theme: '', order: 'lastUpdateDate' };
export const searchFor = (words: string): ProjectSearch => ({ words, product: '', theme: '' });

/** Character codes decide, so that capitals come before small letters. */
const compare = (a: string, b: string) => Number(a > b) - Number(a < b);

const orders: Readonly<Record<ProjectOrder, (a: ListedProject, b: ListedProject) => number>> = {
  lastUpdateDate: (a, b) => compare(b.entry.lastUpdateDate, a.entry.lastUpdateDate),
  creationDate: (a, b) => compare(a.entry.projectCreationDate, b.entry.projectCreationDate),
  projectName: (a, b) => compare(a.entry.projectName, b.entry.projectName),
};

/** The projects that fit, in their order. `say` translates the status, which can be searched for too. */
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

/** What can be chosen among: each product by its name, each theme as it comes. */
export const productsOf = (projects: readonly ListedProject[]): string[] =>
  [...new Set(projects.map(({ entry }) => entry.productOnlineText))].sort(compare);

export const themesOf = (projects: readonly ListedProject[]): string[] =>
  [...new Set(projects.map(({ entry }) => entry.themeInfo.themeName))].filter(Boolean);
