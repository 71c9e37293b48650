import type { StepName } from '#web/canvas/step-name';
import type { Question } from '#web/core/ask';
import { paidPages } from '#web/document/prints/prints';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { mayCostMore } from '../project-price';
import type { ProjectSession } from '../project-session';
import { pickedPages } from './page-selection';

/**
 * Changes that need the customer's consent. Tools use these functions in place of `editor.change` if a change may
 * affect other pages than the open one, or may add pages. They return whether the change was made.
 */

interface Consent {
  /** Changes of the same group are undone together. */
  readonly group?: object;
  /** Asked in any case, in place of the usual question. Its last button makes the change. */
  readonly question?: Question<string>;
}

/** Makes a change that may affect any page. Asks first if it affects pages that the customer doesn't see. */
export const changePages = (
  session: ProjectSession,
  step: StepName,
  change: (project: Project) => Project,
  { group, question }: Consent = {},
): Promise<boolean> =>
  changeIf(session, step, change, group, async (after, before) => {
    if (question) return (await session.ask(question)) === question.buttons.at(-1)!.answer;
    const changed = after.pages.filter((page) => !before.pages.includes(page));
    return mayChangeOthers(
      session,
      changed.map(({ id }) => id),
    );
  });

/**
 * Makes a change that may add pages, prints or months. Asks first if the project costs more then. With a `title` of its
 * own, the question is also asked if they are free.
 */
export const changeLength = (
  session: ProjectSession,
  step: StepName,
  change: (project: Project) => Project,
  { group, title }: { readonly group?: object; readonly title?: string } = {},
): Promise<boolean> =>
  changeIf(session, step, change, group, (after) => mayCostMore(session, paidPages(after, session.product()), title));

async function changeIf(
  { editor }: ProjectSession,
  step: StepName,
  change: (project: Project) => Project,
  group: object | undefined,
  mayChange: (after: Project, before: Project) => Promise<boolean>,
): Promise<boolean> {
  editor.settle();
  const before = editor.project();
  const after = change(before);
  if (!(await mayChange(after, before))) return false;
  // Photos may have arrived in the project while the question was open.
  editor.change(step, (project) => (project === before ? after : change(project)), group);
  return true;
}

/** Asks before pages are changed that the customer doesn't see, and then shows all pages. */
export async function mayChangeOthers(session: ProjectSession, pageIds: readonly string[]): Promise<boolean> {
  const { ask, view, product } = session;
  if (view.mode() !== 'page' || pageIds.every((id) => id === view.page())) return true;
  const picked = new Set(pickedPages(session).map(({ pageId }) => pageId));
  const answer = await ask({
    title: 'resources.multiapply_confirmation_title',
    text: pageIds.every((id) => picked.has(id)) ? 'resources.multiapply_confirmation_description' : undefined,
    buttons: [
      { answer: 'no', text: 'cancel' },
      { answer: 'apply', text: 'resources.multiapply_confirmation_ok' },
    ],
  });
  if (answer !== 'apply') return false;
  if (productKind(product().preview) !== 'INPAGE') view.mode.set('overview');
  return true;
}
