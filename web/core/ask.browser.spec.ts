/*
 * These tests open real dialogs through ASK, click their buttons in the document and check what
 * the returned promise resolves to. A dialog renders some time after the call, so each test polls
 * for the expected number of buttons before it acts.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NgbConfig } from '@ng-bootstrap/ng-bootstrap';
import { provideTranslateService } from '@ngx-translate/core';
import { beforeAll, expect, it } from 'vitest';
import { ASK } from './ask';

/**
 * The first button found is the one that closes the dialog, so the answers start at index 1 and
 * each count is one higher than the number of answers.
 */
const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('app-question button')];

beforeAll(() => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.inject(NgbConfig).animation = false;
});

it('returns the chosen answer, asks for consent to the last one, and returns nothing when closed', async () => {
  // A dangerous last button replaces the checkbox here, because a question with consent picks no
  // button for the initial focus.
  const ask = async (answering: () => void, isDanger = false) => {
    const answer = TestBed.inject(ASK)({
      title: 'Leave?',
      consent: isDanger ? undefined : 'I know',
      buttons: [
        { answer: 'stay', text: 'Stay' },
        { answer: 'leave', text: 'Leave', isDanger },
      ],
    });
    await expect.poll(() => buttons().length).toBe(3);
    answering();
    return answer;
  };

  expect(await ask(() => buttons()[0]!.click())).toBeUndefined();
  // Leave is clicked while the checkbox is still empty. If that worked, the dialog would close
  // with "leave" before the second click.
  expect(await ask(() => (buttons()[2]!.click(), buttons()[1]!.click()))).toBe('stay');
  // Enter must not trigger a button that can't be undone.
  expect(await ask(() => (document.activeElement as HTMLElement).click(), true)).toBe('stay');
});

it('closes a question that is no longer needed', async () => {
  const isOver = signal(false);
  const answer = TestBed.inject(ASK)({ title: 'Stop it?', buttons: [{ answer: 'stop', text: 'Stop' }], isOver });
  await expect.poll(() => buttons().length).toBe(2);
  // The dialog's effect reads this signal through isOver and dismisses the dialog, which ASK turns
  // into undefined.
  isOver.set(true);
  expect(await answer).toBeUndefined();
});

it('combines several reports of left-out photos in one dialog', async () => {
  const ask = TestBed.inject(ASK);
  const told = (name: string, ...answers: string[]) =>
    ask({
      title: 'Left out',
      lists: [{ names: [name] }],
      buttons: answers.map((answer) => ({ answer, text: answer })),
    });
  // The second call comes before the first dialog is rendered, yet it merges, because ASK
  // remembers the dialog at once. Its two buttons replace the single one.
  const both = [told('a.jpg', 'ok'), told('b.jpg', 'ok', 'again')];
  await expect.poll(() => buttons().length).toBe(3);
  expect(document.querySelectorAll('app-question li')).toHaveLength(2);
  buttons()[2]!.click();
  // Both callers share one answer, so the first gets "again" although it offered only "ok".
  expect(await Promise.all(both)).toEqual(['again', 'again']);
});
