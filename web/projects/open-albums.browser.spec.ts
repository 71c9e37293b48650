/*
 * Sends stored projects through the real opening and the check before ordering, with only the shop
 * replaced. `findingsOf` writes a project as XML, lets `openAlbum` read it back, and returns the
 * cases found, or the one reason why the album didn't open. The tests therefore compare plain
 * lists of strings in both situations.
 */
import { expect, it } from 'vitest';
import type { DataService } from '#web/api/data-service';
import { textLayout } from '#web/canvas/texts/text-layout';
import type { ProjectContext } from '#web/document/context';
import { checkOrder } from '#web/document/order-check';
import type { Project } from '#web/document/project';
import { newMonthGrid } from '#web/document/templates';
import { testContext, testProject, testText } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { PhotoStore } from '#web/photos/photo-store';
import { openAlbum } from './open-albums';

/**
 * Opens a stored project with the shop's answers, and returns what the check before ordering finds. `document` replaces
 * the answer with the project's pages.
 */
async function findingsOf(project: Project, context: ProjectContext, document?: object): Promise<readonly string[]> {
  // The shop's answer repeats the measures of the context's product as text, so the document is
  // opened for the size it was written for.
  const { width, height, bleed, preview } = context.product;
  const details = { preview, Width: String(width), Height: String(height), Bleed: String(bleed) };
  const answer = (data: unknown) => async () => ({ success: true, data });
  const week = ['MON', 'TUE', 'WED', 'THU', 'FRI', 'SAT', 'SUN'].map((code) => ({ code, title: code }));
  const shop = {
    showpreview: answer({}),
    getEditorProductDetail: answer([details]),
    getMyProjectDetail: answer({}),
    // The project is written only when the document is requested, and not at all if `document`
    // replaces the answer.
    getProjectXml: async () => document ?? { success: true, text: writeProject(project, context, textLayout) },
    getprojectImages: answer([]),
    getMonths: answer([{ code: 'JAN' }]),
    getCalendarData: answer({ caldays: [{ DE: week }] }),
  } as unknown as DataService;
  const album = await openAlbum(shop, { albumCode: 'A', productCode: preview }, new PhotoStore());
  return typeof album === 'object' ? checkOrder([album]).map((found) => found.case) : [album];
}

it('finds unwritten texts in a stored project', async () => {
  // The text holds the placeholder of its own context, "Texte", while `openAlbum` opens with
  // "Text". It must be recognised as unwritten all the same, and the page with nothing else on it
  // counts as empty too.
  const context = testContext('CANVAS', { form: 'simple', newText: 'Texte' });
  const project = testProject(context.product, [testText('', { pt: context.newText })]);
  expect(await findingsOf(project, context)).toEqual(['blankTxt', 'emptyPage']);
});

it('finds dates that a stored calendar has no room for', async () => {
  const context = testContext('WALLCALENDAR');
  const january = { year: 2099, month: 0 };
  const entry = { ...january, date: 20, text: 'Elternabend', color: '#000000' };
  const range = { first: january, last: january, language: 'DE', holidays: 'DE', look: { style: 'minimal' } };
  const grid = newMonthGrid('', { left: 1, top: 12, width: 14, height: 8 });
  const project = { ...testProject(context.product, [], [grid]), calendar: { ...range, entries: [entry] } };
  // Other findings may come along, so this looks for just the one case.
  expect(await findingsOf(project, context)).toContain('hiddenDates');
});

// Each row has the answer to the request for the document, and the only string that may come back.
// A refusal ends like foreign content, as "unreadable"; only the unreachable shop gives
// "unanswered".
it.each([
  ['is from another program', { success: true, text: '<project version="5"><page/></project>' }, 'unreadable'],
  ['is refused', { success: false, reason: 'refused' }, 'unreadable'],
  ['gets lost', { success: false, reason: 'unreachable' }, 'unanswered'],
])('asks for another attempt only if the connection failed: the document %s', async (_, document, problem) => {
  const context = testContext('CANVAS');
  expect(await findingsOf(testProject(context.product, []), context, document)).toEqual([problem]);
});
