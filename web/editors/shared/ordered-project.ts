import type { ProjectSession } from './project-session';

/** So many of the customer's projects are looked through, the latest first. */
const LIMIT = 100;

/** What was ordered is printed as it is: whoever opens it again goes on with a copy, or not at all. */
export async function offerCopyOfOrdered(session: ProjectSession): Promise<void> {
  const { shop, user, ask, toasts } = session;
  const albumCode = session.albumCode();
  if (session.saves.isNew || !user.isSignedIn()) return;
  const list = await shop.getMyProjectList({ page: 0, limit: LIMIT });
  const isOrdered = list.success && list.data?.some((each) => each.albumCode === albumCode && each.ordered === 'Yes');
  if (!isOrdered || session.albumCode() !== albumCode) return;
  const answer = await ask({
    title: 'web.my_projects_ordered_project_edit_popup_tit',
    buttons: [
      { answer: 'leave', text: 'web.my_projects_ordered_project_edit_popup_cta_cancel' },
      { answer: 'copy', text: 'web.my_projects_ordered_project_edit_popup_cta_ok' },
    ],
  });
  session.editor.settle();
  if (answer !== 'copy') {
    session.editor.markSaved(session.editor.project());
    return void session.leave();
  }
  const { copyName, goOnInCopy } = await import('./saving');
  const projectName = copyName(session);
  if (session.becomeCopy) {
    session.projectName.set(projectName);
    return session.becomeCopy();
  }
  // What was changed while the list was on its way belongs to the copy.
  if (session.unsaved()) {
    await goOnInCopy(session, projectName);
    return;
  }
  session.editor.markSaved(session.editor.project());
  const newAlbum = crypto.randomUUID();
  const reply = await shop.setCopyProject({
    projectName,
    oldAlbum: albumCode,
    newAlbum,
    productCode: session.product().productCode,
    copyIdPage: 'No',
  });
  if (reply.success) return void session.goOnWithCopy(newAlbum);
  toasts.error(reply.message || 'modal.project_save_error_title');
  await session.leave();
}
