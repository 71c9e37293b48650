import { TestBed } from '@angular/core/testing';
import { NgbConfig } from '@ng-bootstrap/ng-bootstrap';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import { ASK } from './ask';

const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('app-question button')];

it('answers the chosen button, the last only with consent, and nothing when it was closed', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.inject(NgbConfig).animation = false;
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
  expect(await ask(() => (buttons()[2]!.click(), buttons()[1]!.click()))).toBe('stay');
  // What can't be undone isn't done by Enter.
  expect(await ask(() => (document.activeElement as HTMLElement).click(), true)).toBe('stay');
});
