import type { OpenEditorRequest } from '#web/core/doors';
import type { DataService } from './data-service';
import type { ProjectListEntry } from './records/projects';

/** Programs on phones and the one for prints keep projects that no editor here opens. */
export const isListed = ({ appVersion }: Pick<ProjectListEntry, 'appVersion'>): boolean =>
  /ONL|DEZUR|EDIT|VIREO/.test(appVersion);

export const isNoLongerMade = (productStatus: string): boolean =>
  ['No', 'Notavailable', 'discontinued'].includes(productStatus);

/** The theme that a project wears. Those without one may name an empty one. */
export const themeOf = (themeCode?: string): string | undefined =>
  themeCode && themeCode !== 'BLANK_THEME' ? themeCode : undefined;

/** The product as which a project goes on: the successor where its own was replaced. */
export const presentProduct = (project: Pick<ProjectListEntry, 'productCode' | 'conversionProduct'>): string =>
  project.conversionProduct || project.productCode;

/** What opens a project of the customer's lists. */
export const openingOf = (entry: ProjectListEntry): OpenEditorRequest => ({
  albumCode: entry.albumCode,
  productCode: presentProduct(entry),
  appVersion: entry.appVersion,
  preview: entry.preview,
  themeId: themeOf(entry.themeInfo.themeCode),
});

/** How many of a customer's projects are looked through, the latest first. */
const LIMIT = 100;

/** What the shop's lists say of the customer's own latest projects, and of those that others share with them. */
export async function latestProjects(shop: DataService): Promise<readonly ProjectListEntry[]> {
  const lists = await Promise.all(
    (['No', 'Yes'] as const).map((isShared) => shop.getMyProjectList({ page: 0, limit: LIMIT, isShared })),
  );
  return lists.flatMap((list) => (list.success && list.data) || []);
}
