/*
 * Checks when `changePages` and `changeLength` ask for consent, and that a refusal leaves the
 * project as it was. `begin` builds a session around a project held in a local variable, which
 * `editor.change` replaces, and records each question. The two tables then compare the result, the
 * questions and the project afterwards.
 */
import { signal } from '@angular/core';
import { expect, it } from 'vitest';
import type { Question } from '#web/core/ask';
import { mapPages } from '#web/document/changes';
import type { Project } from '#web/document/project';
import { testProduct, testProject } from '#web/document/testing';
import { ProjectView } from '../project-view';
import { testSession } from '../testing';
import { changeLength, changePages } from './asked-changes';

const product = testProduct('PHOTOBOOK', { pageRange: [2, 6] });
/**
 * Copies the pages at these places and keeps the others as the same objects. `changePages`
 * compares pages by identity, so a copy counts as changed even if the page was already empty.
 */
const pageAt =
  (...places: readonly number[]) =>
  (project: Project): Project =>
    mapPages(project, (page, index) => (places.includes(index) ? { ...page, objects: [] } : page));
const longer = (project: Project): Project => ({
  ...project,
  pages: [...project.pages, { ...project.pages[1]!, id: 'new' }],
});

/** A book with its cover and two spreads, whose first page is open. It is sold with 2 or 6 pages. Each further page costs as much as `pagePrice`. */
function begin(agrees: boolean, pagePrice = 0) {
  let project = testProject(product, [], [], []);
  const asked: unknown[] = [];
  const session = testSession({
    ask: async ({ values, buttons }: Question<string>) => {
      // The question about other pages has no values, so it adds undefined here; that test only
      // counts the entries.
      asked.push(values?.['value2']);
      // The last button is the one that consents.
      return agrees ? buttons.at(-1)!.answer : undefined;
    },
    editor: {
      project: () => project,
      settle: () => {},
      change: (_step: string, change: (before: Project) => Project) => void (project = change(project)),
    },
    prices: {
      // With a `pagePrice` of 0.5, 2 pages cost 1 and 6 pages cost 3.
      calculateProductPrice: async (_code: string, { pages }: { pages: number }) => ({
        success: true,
        productPrice: pages * pagePrice,
      }),
      formatPrice: String,
    },
    product: signal(product),
    context: signal({ product }),
    view: new ProjectView(signal(project.pages[0]!.id)),
  });
  return { session, asked, project: () => project };
}

// The columns after the change are the answer, the number of questions and the view mode at the
// end. Page 0 is open, so only the rows that also change page 2 ask.
it.each([
  ['changes the open page without a question', pageAt(0), true, 0, 'page'],
  ['asks before other pages change, and then shows all', pageAt(0, 2), true, 1, 'overview'],
  ['changes nothing without consent', pageAt(0, 2), false, 1, 'page'],
])('%s', async (_, change, agrees, questions, view) => {
  const { session, asked, project } = begin(agrees);
  const before = project();
  expect(await changePages(session, 'text', change)).toBe(agrees);
  expect([asked.length, session.view.mode(), project() !== before]).toEqual([questions, view, agrees]);
});

it.each([
  ['adds pages without a question if they are free', 0, true, []],
  ['names the price of the next larger book before it adds pages', 0.5, true, ['2']],
  ['adds no pages without consent', 0.5, false, ['2']],
])('%s', async (_, price, agrees, expected) => {
  const { session, asked, project } = begin(agrees, price);
  expect(await changeLength(session, 'add_page', longer)).toBe(agrees);
  expect([asked, project().pages.length]).toEqual([expected, agrees ? 4 : 3]);
});
