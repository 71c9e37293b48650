import type { OpenEditorRequest } from '#web/core/doors';
import type { DataService } from './data-service';
import type { ProjectListEntry } from './records/projects';

/** Whether an editor here can open a project. Phone apps and the program for prints store projects that none can. */
export const hasEditor = ({ appVersion }: Pick<ProjectListEntry, 'appVersion'>): boolean =>
  /ONL|DEZUR|EDIT|VIREO/.test(appVersion);

export const isDiscontinued = (productStatus: string): boolean =>
  ['No', 'Notavailable', 'discontinued'].includes(productStatus);

/** The theme of a project. Projects without a theme may have the code of an empty one. */
export const themeOf = (themeCode?: string): string | undefined =>
  themeCode && themeCode !== 'BLANK_THEME' ? themeCode : undefined;

/** The code of the product with which a project continues: its successor if the product was replaced. */
export const currentProduct = (project: Pick<ProjectListEntry, 'productCode' | 'conversionProduct'>): string =>
  project.conversionProduct || project.productCode;

/** The request that opens a project from the customer's lists. */
export const openingOf = (entry: ProjectListEntry): OpenEditorRequest => ({
  albumCode: entry.albumCode,
  productCode: currentProduct(entry),
  appVersion: entry.appVersion,
  preview: entry.preview,
  themeId: themeOf(entry.themeInfo.themeCode),
});

/** How many of a customer's projects are searched, latest first. The customer's list shows as many. */
const LIMIT = 500;

/** List entries of the customer's latest projects, and of the latest projects that others share with them. */
export async function latestProjects(shop: DataService): Promise<readonly ProjectListEntry[]> {
  const lists = await Promise.all(
    (['No', 'Yes'] as const).map((isShared) => shop.getMyProjectList({ page: 0, limit: LIMIT, isShared })),
  );
  return lists.flatMap((list) => (list.success && list.data) || []);
}
