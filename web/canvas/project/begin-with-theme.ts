import type { DataService } from '#web/api/data-service';
import { ProductInfo } from '#web/document/context';
import { applyTheme } from '#web/document/designs/apply-design';
import { readDesigns } from '#web/document/designs/read-design';
import { Project } from '#web/document/project';

/** A new project in the theme with which the customer or its product begins it; as it was when the shop has none of that name. */
export async function beginWithTheme(
  shop: DataService,
  project: Project,
  product: ProductInfo,
  themeCode = product.defaultTheme,
): Promise<Project> {
  const { productCode, idpageGroupCode } = product;
  if (!themeCode) return project;
  const reply = await shop.getIdPageList({ themeCode, productCode, idpageGroupCode, jsonReqired: 'Yes' });
  const designs = reply.success ? readDesigns(reply.data) : [];
  return designs.length ? applyTheme(project, themeCode, designs, product) : project;
}
