import type { ProjectListEntry } from '#web/api/records/projects';
import { latestProjects } from '#web/api/stored-projects';
import { copyStored } from '#web/projects/copy-stored';
import { missingPhotos } from '#web/projects/missing-photos';
import { canChangeNow } from './occupy';
import type { ProjectSession } from './project-session';
import { continueInCopy, copyName } from './saving';

/**
 * Ordered projects are printed as they are. If the customer opens one again, offers to continue with a copy or to
 * leave. Projects of other people can only be ordered if their owner allows it.
 */
export async function offerCopyOfOrdered(session: ProjectSession): Promise<void> {
  const { shop, ask, toasts } = session;
  const albumCode = session.albumCode();
  session.saves.wasOrdered = wasOrdered(session);
  if (!(await session.saves.wasOrdered)) return;
  const mayBeCopied = session.saves.mayBeCopied();
  const answer = await ask({
    title: 'web.my_projects_ordered_project_edit_popup_tit',
    text: mayBeCopied ? undefined : 'web.my_projects_copy_not_allowed',
    buttons: [
      { answer: 'leave', text: 'web.my_projects_ordered_project_edit_popup_cta_cancel' },
      ...(mayBeCopied ? [{ answer: 'copy', text: 'web.my_projects_ordered_project_edit_popup_cta_ok' } as const] : []),
    ],
  });
  await canChangeNow(session);
  session.editor.settle();
  if (answer !== 'copy') {
    session.editor.markSaved(session.editor.project());
    return void session.kind.leave(session);
  }
  const projectName = copyName(session);
  if (session.kind.becomeCopy) {
    session.projectName.set(projectName);
    return session.kind.becomeCopy(session);
  }
  // Changes that were made while the list was loading belong to the copy.
  if (session.unsaved()) {
    await continueInCopy(session, projectName);
    return;
  }
  session.editor.markSaved(session.editor.project());
  const source = { albumCode, productCode: session.product().productCode };
  const copy = await copyStored(shop, source, { projectName });
  if (copy.problem === undefined) return void session.kind.switchToCopy(session, copy.albumCode);
  toasts.error(copy.problem);
  await session.kind.leave(session);
}

async function wasOrdered(session: ProjectSession): Promise<boolean> {
  const { shop, user, saves, albumCode, editor, photos } = session;
  const code = albumCode();
  if (saves.isNew || !user.isSignedIn()) return false;
  const project = (await latestProjects(shop)).find((each) => each.albumCode === code);
  if (!project || albumCode() !== code) return false;
  saves.mayBeOrdered.set(project.isOwner === 'Yes' || project.allowOrder === 'Yes');
  saves.mayBeCopied.set(project.isOwner === 'Yes' || project.allowDuplicate === 'Yes');
  // The program may have been closed before all photos had arrived, or before it could tell the shop.
  if (project.uploadInProgress === 'Yes' && !missingPhotos(editor.project(), photos).length)
    saves.awaitsPhotos.set(true);
  if (project.ordered === 'Yes') return true;
  await switchToSuccessor(session, project);
  return false;
}

/**
 * Switches to the successor of a product that was replaced, because links and open tabs may still name the old one, and
 * tells the customer. Doesn't interrupt a customer who has already begun to make changes.
 */
async function switchToSuccessor(session: ProjectSession, project: ProjectListEntry): Promise<void> {
  const { albumCode, productCode, conversionProduct, productOnlineText } = project;
  if (!conversionProduct) return;
  const product = session.product();
  if (product.productCode !== productCode)
    return session.toasts.info('toaster.product_replaced', { value1: productOnlineText, value2: product.name });
  if (session.unsaved()) return;
  await session.open({ albumCode, productCode: conversionProduct });
}
