import { expect, test } from 'vitest';
import { occupy } from './occupy';
import { testSession } from './testing';

test('lets saves and one other task wait for a running save, and refuses the rest', async () => {
  const session = testSession({});
  const done: string[] = [];
  const work = (name: string) => async () => done.push(name);
  let answer = () => {};
  const slow = new Promise<void>((resolve) => (answer = resolve));

  const saving = occupy(session, 'saving', () => slow.then(work('save')));
  const again = occupy(session, 'saving', work('save again'));
  const designing = occupy(session, 'designing', () => slow.then(work('design')));
  const ordering = occupy(session, 'ordering', work('order'));
  expect(session.busy()).toBe('saving');
  answer();
  expect(await Promise.all([saving, again, designing, ordering])).toEqual([1, 2, 3, undefined]);
  expect([done, session.busy()]).toEqual([['save', 'save again', 'design'], '']);

  // A question at the end of a save may start other work. The end of the save must not release the project then.
  await occupy(session, 'saving', async (release) => {
    release();
    void occupy(session, 'designing', () => new Promise(() => {}));
  });
  expect(session.busy()).toBe('designing');
});
