import type { DataService } from '#web/api/data-service';
import type { ProductInfo } from '#web/document/context';
import { applyTheme, suitsProject } from '#web/document/designs/apply-design';
import { type Design, readDesign, readDesigns } from '#web/document/designs/read-design';
import { blankTheme } from '#web/document/designs/theme-list';
import type { Project } from '#web/document/project';
import type { PhotoStore } from '#web/photos/photo-store';
import { withPhotosOf } from './photos-of-designs';

export interface BeginWith {
  readonly themeId?: string;
  readonly designId?: string;
}

/** Adds the theme from the address to a project, because older documents don't name their theme. */
export const inTheme = (project: Project, themeId?: string): Project =>
  themeId && !project.design?.themeId ? { ...project, design: { ...project.design, themeId } } : project;

/**
 * Applies a theme to a new project: the customer's choice, or else the product's default. The project stays unchanged
 * if the shop doesn't have the theme. The design that the customer viewed last comes first.
 */
export async function beginWithTheme(
  shop: DataService,
  photos: PhotoStore,
  project: Project,
  product: ProductInfo,
  { themeId, designId }: BeginWith,
): Promise<Project> {
  const { productCode, idpageGroupCode } = product;
  // A design without a theme belongs to the product itself.
  const themeCode = themeId || (designId ? '' : product.defaultTheme);
  if (!themeCode && !designId) return project;
  const theme = themeCode && { themeCode };
  const reply = await shop.getIdPageList({ ...theme, productCode, idpageGroupCode, jsonReqired: 'Yes' });
  if (!reply.success) return project;
  const wanted = reply.data.find(({ ID, status }) => ID === designId && status === 'Active');
  const first = wanted && readDesign(wanted);
  const wearing = async (theme: string, designs: readonly Design[]) => {
    const whole = await withPhotosOf(shop, photos, designs);
    return applyTheme(whole.addPhotos(project), theme, whole.designs, product);
  };
  if (!themeCode) return first ? wearing(blankTheme, [first]) : project;
  const suited = reply.data.filter((design) => suitsProject(design, project, product));
  const others = readDesigns(suited).filter(({ id }) => id !== first?.id);
  const designs = first ? [first, ...others] : others;
  return designs.length ? wearing(themeCode, designs) : project;
}
