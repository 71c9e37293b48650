import { Injector } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { expect, it, vi } from 'vitest';
import { DataService } from '#web/api/data-service';
import { ASK, type Question } from '#web/core/ask';
import { newProject } from '#web/document/new-project';
import { testContext, testProduct } from '#web/document/testing';
import { type CheckReason, confirmStored } from './confirm-stored';

vi.mock('#web/core/language/texts', () => ({ loadEditorTexts: async () => undefined }));
vi.mock('./accepted-findings', () => ({
  acceptFindings: () => undefined,
  withoutAccepted: (_: unknown, all: unknown) => all,
}));
vi.mock('./open-albums', () => ({
  openAlbum: async (_: unknown, { albumCode }: { albumCode: string }) => {
    const context = testContext('PHOTOBOOK', { albumCode });
    const pageRange = albumCode === 'short' ? [80] : [];
    return { project: newProject(context), context: { ...context, product: testProduct('PHOTOBOOK', { pageRange }) } };
  },
}));

it.each<readonly [string, CheckReason, number, readonly string[] | undefined]>([
  ['orders the other products of an earlier order again', 'reorder', 2, ['short']],
  ['stops if there are none', 'reorder', 1, undefined],
  ['stops in the cart, where the project can be changed', 'cart', 2, undefined],
])('a book whose length is no longer sold: %s', async (_, reason, lineCount, leftOut) => {
  const ask = async ({ buttons }: Question<string>) => buttons.at(-1)!.answer;
  const injector = Injector.create({
    providers: [
      { provide: DataService, useValue: {} },
      { provide: TranslateService, useValue: { instant: (key: string) => key } },
      { provide: ASK, useValue: ask },
    ],
  });
  const project = { albumCode: 'short', productCode: 'BOOK', name: 'Norway' };
  const stopped = await confirmStored(injector, [project], reason, lineCount);
  expect(stopped?.map(({ albumCode }) => albumCode)).toEqual(leftOut);
});
