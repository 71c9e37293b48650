import { type Program, startProgram } from '../e2e/harness';
import { signInAs } from '../e2e/sign-in';
import { longestFrame } from './library-measures';
import type { Figure } from './run';

const visits = 8;

interface Measured {
  readonly firstCardsMs: number;
  readonly frameMs: number;
}

/** Measures how soon the project list appears and how it scrolls with 500 projects, compared with 20. */
export default async function projects(): Promise<Figure[]> {
  const [few, many] = [await measure(20), await measure(500)];
  return [
    // Most of the extra time is the shop's answer, which always contains all projects.
    { name: 'first cards', ours: many.firstCardsMs, limit: few.firstCardsMs, atMost: 1.8 },
    { name: 'scroll', ours: many.frameMs, limit: few.frameMs, atMost: 1.2 },
  ];
}

async function measure(count: number): Promise<Measured> {
  const program = await startProgram({ shop: { demo: true } });
  try {
    await signInAs(program, 'tina@example.com');
    giveProjects(program, 'tina@example.com', count);
    const first: number[] = [];
    const frames: number[] = [];
    // The first visit doesn't count, because it also loads the code of the page.
    for (let visit = 0; visit <= visits; visit++) {
      const shown = await visitList(program);
      // Scrolls past about thirty rows.
      const longest = await longestFrame(program.page.locator('html'), 40);
      if (!visit) continue;
      first.push(shown);
      frames.push(longest);
    }
    // Takes the minimum, because other programs on the machine can only make the times longer.
    return { firstCardsMs: Math.min(...first), frameMs: Math.min(...frames) };
  } finally {
    await program.close();
  }
}

/** Gives a customer copies of the demo projects. */
function giveProjects({ shop: { database } }: Program, email: string, count: number): void {
  const { id: userId } = database.get<{ id: number }>('select id from users where email = ?', email)!;
  const models = database.all<object>("select * from projects where document != '' and deleted is null limit 20");
  database.transaction(() => {
    for (let index = 0; index < count; index++) {
      const albumCode = `bench-${index}`;
      database.insert('projects', { ...models[index % models.length], id: null, userId, albumCode });
    }
  });
}

/** Returns the time from clicking the link until the first project card appears. */
async function visitList({ page }: Program): Promise<number> {
  await page.evaluate(() => void (location.hash = '/app/bestellungen'));
  await page.locator('app-order').waitFor();
  return page.evaluate(async () => {
    const start = performance.now();
    location.hash = '/app/projekte';
    while (!document.querySelector('app-project-card')) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
}
