import { joinAlbums } from '#web/document/prints/formats';
import { productKind } from '#web/document/product-traits';
import { hasPhotoPrints } from '#web/editors/shared/prints/print-photos';
import type { ProjectSession } from '#web/editors/shared/project-session';
import type { OpenProject } from '#web/projects/open-project';

/** Restricts a command or panel to products other than photo prints. */
export const exceptForPrints = <Tool extends { readonly applies?: (session: ProjectSession) => boolean }>(
  tool: Tool,
): Tool => ({
  ...tool,
  applies: (session: ProjectSession) => !hasPhotoPrints(session) && (tool.applies?.(session) ?? true),
});

/** Adds the print format to the project. The shop stores the format with the album, not with its pages. */
export async function withPrintFormat(_session: ProjectSession, opened: OpenProject): Promise<OpenProject> {
  const { project, context } = opened;
  if (productKind(context.product.preview) !== 'PRINT') return opened;
  const joined = joinAlbums(opened);
  return { ...opened, project: { ...joined, packageIds: project.packageIds ?? joined.packageIds } };
}
