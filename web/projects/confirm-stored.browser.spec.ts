/*
 * Confirms stored books that can't be ordered in their present length, and looks at both the
 * outcome and the question that was shown. The helper at the end stores the same book under each
 * given name, imitates the services around it and answers the question in the customer's place.
 */
import { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import { textLayout } from '#web/canvas/texts/text-layout';
import { ASK, type Question } from '#web/core/ask';
import { SHOP_TEXTS } from '#web/core/language/texts';
import { testContext, testProject } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { type CheckReason, confirmStored } from './confirm-stored';

beforeAll(() => vi.stubGlobal('fetch', async () => new Response('{}')));
afterAll(() => vi.unstubAllGlobals());

// The columns are the reason, the number of products in the order and the names left out. One
// stopped book of 2 products leaves something to reorder, so the question offers to go on. With 1
// product, or in the cart, it offers only to stay, which gives undefined.
it.each<readonly [string, CheckReason, number, readonly string[] | undefined]>([
  ['orders the other products of an earlier order again', 'reorder', 2, ['Norway']],
  ['stops if there are none', 'reorder', 1, undefined],
  ['stops in the cart, where the project can be changed', 'cart', 2, undefined],
])('a book whose length is no longer sold: %s', async (_, reason, lineCount, leftOut) => {
  const { stopped } = await confirm(['Norway'], reason, lineCount);
  expect(stopped?.map(({ name }) => name)).toEqual(leftOut);
});

it('names the products of projects with equal names', async () => {
  // A fourth product keeps the reorder possible, since just 3 are stopped. Both books called
  // Norway get the product name in brackets, while Oslo is unique and stays as it is.
  const { question } = await confirm(['Norway', 'Norway', 'Oslo'], 'reorder', 4);
  const expected = ['Norway (Photo book)', 'Norway (Photo book)', 'Oslo'];
  expect(question?.lists?.map(({ heading }) => heading)).toEqual(expected);
  expect(question?.values).toEqual({ d: expected.join(', ') });
});

async function confirm(names: readonly string[], reason: CheckReason, lineCount: number) {
  const context = testContext('PHOTOBOOK');
  const { width, height, bleed, preview } = context.product;
  // The measures are those of the stored book, so that its length is what stops it. `online_text`
  // is the product name that appears in the headings.
  const details = {
    preview,
    Width: String(width),
    Height: String(height),
    Bleed: String(bleed),
    PageRange: '80',
    online_text: 'Photo book',
  };
  const answer = (data: unknown) => async () => ({ success: true, data });
  // The real writer makes the document, because a project that can't be read would be skipped
  // instead of checked.
  const text = writeProject(testProject(context.product, []), context, textLayout);
  const shop = {
    showpreview: answer({}),
    getEditorProductDetail: answer([details]),
    getMyProjectDetail: answer({}),
    getProjectXml: async () => ({ success: true, text }),
    getprojectImages: answer([]),
  };
  let question: Question<string> | undefined;
  const ask = async (asked: Question<string>) => {
    question = asked;
    // The last button is `order` where going on is possible, and `stay` otherwise.
    return asked.buttons.at(-1)!.answer;
  };
  const injector = Injector.create({
    providers: [
      { provide: DataService, useValue: shop },
      { provide: TranslateService, useValue: { instant: (key: string) => key, setTranslation: () => {} } },
      { provide: SHOP_TEXTS, useValue: Promise.resolve() },
      { provide: ASK, useValue: ask },
      { provide: Router, useValue: { url: '/', currentNavigation: () => null } },
    ],
  });
  // Album codes differ even where names are equal, as accepted findings are stored by album code.
  const projects = names.map((name, index) => ({ albumCode: `A${index}`, productCode: 'BOOK', name }));
  return { stopped: await confirmStored(injector, projects, reason, lineCount), question };
}
