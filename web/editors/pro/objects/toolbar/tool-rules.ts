import { productKind } from '#web/document/product-traits';
import { mayUse, selectedObjects, type Tool } from '#web/editors/shared/objects/rights';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** All tools in the order in which the toolbar shows them. */
const toolbar: readonly Tool[] = [
  ...(['font', 'fontSize', 'textColour', 'capitals', 'bold', 'italic', 'textAlign'] as const),
  ...(['border', 'rotate', 'zoom', 'fit', 'opacity', 'edit', 'mirror', 'align', 'lock', 'delete'] as const),
];
const forSeveral: readonly Tool[] = ['align', 'lock', 'delete'];

/** Returns the tools that the toolbar offers for the selected objects. */
export function toolsFor(session: ProjectSession): readonly Tool[] {
  const selected = selectedObjects(session);
  const offered = (selected.length > 1 ? forSeveral : toolbar).filter((tool) =>
    selected.some((object) => mayUse(session, object, tool)),
  );
  // Retro prints are deleted as whole pages, not by their objects.
  const isPrint = selected.length === 1 && productKind(session.product().preview) === 'RETRO';
  return isPrint ? offered.filter((tool) => tool !== 'delete') : offered;
}
