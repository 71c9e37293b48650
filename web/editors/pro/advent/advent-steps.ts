import { effect } from '@angular/core';
import { withoutDialogs } from '#web/core/without-dialogs';
import { isAdventCalendar, isStepDone } from '#web/document/advent';
import type { Page } from '#web/document/project';
import { order } from '#web/editors/shared/ordering';
import { turnPage } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * Leads through an advent calendar for as long as the calling component lives: after each finished page it offers the
 * next page, and after the last page the cart. It asks once per page.
 */
export function leadThroughAdvent(session: ProjectSession): void {
  const { editor, product, state, view } = session;
  const asked = new Set<string>();
  let seen: Page | undefined;
  effect(() => {
    const page = editor.page();
    // A text counts as changed only once the customer stops typing.
    if (state() !== 'open' || !isAdventCalendar(product()) || view.stage()?.typingPlace()) return;
    const isChanged = seen?.id === page?.id && seen !== page;
    seen = page;
    if (isChanged && page && view.mode() === 'page' && !asked.has(page.id)) void offerNext(session, page.id, asked);
  });
}

async function offerNext(session: ProjectSession, pageId: string, asked: Set<string>): Promise<void> {
  await withoutDialogs(session.modals);
  const { editor, issues, product, ask } = session;
  const project = editor.project();
  const index = project.pages.findIndex(({ id }) => id === pageId);
  if (editor.pageId() !== pageId || asked.has(pageId) || !isStepDone(project, index)) return;
  // No praise for a page on which the check before ordering finds problems.
  if (issues().some((issue) => issue.pageId === pageId && issue.level === 'asks')) return;
  asked.add(pageId);
  const step = `modal.${product().preview}_page${index + 1}`;
  const answer = await ask({
    title: `${step}_title`,
    text: `${step}_desc`,
    buttons: [
      { answer: 'stay', text: 'modal.adv_calendar_flow_cancel' },
      { answer: 'go', text: `${step}_ok` },
    ],
  });
  if (answer !== 'go') return;
  if (index === project.pages.length - 1) await order(session);
  else turnPage(session, 1);
}
