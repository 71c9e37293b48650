import { createVitest, type TestModule, type Vitest } from 'vitest/node';

/** How often a journey may fail before it counts: a busy machine can make a customer's press come too early. */
const tries = 3;

const vitest = await createVitest('test', { watch: false });
const unsteady = new Set<string>();
try {
  await vitest.start(process.argv.slice(2));
  for (let again = 1; again < tries; again++) {
    const failed = failedJourneys(vitest);
    if (!failed.length) break;
    for (const { relativeModuleId } of failed) unsteady.add(relativeModuleId);
    // The whole file, because its journeys share one program.
    await vitest.runTestSpecifications(failed.map((module) => module.toTestSpecification()));
  }
} finally {
  await vitest.close();
}

const { passed, failed, skipped } = totals(vitest);
for (const journey of unsteady) console.log(`${journey} failed at first: find out why.`);
console.log(`${passed} passed, ${failed} failed, ${skipped} skipped`);
process.exit(failed || !passed ? 1 : 0);

function failedJourneys({ state }: Vitest): TestModule[] {
  return state.getTestModules().filter((module) => module.project.name === 'journeys' && !module.ok());
}

/** What the last run of each file found. */
function totals({ state }: Vitest): Record<'passed' | 'failed' | 'skipped' | 'pending', number> {
  const total = { passed: 0, failed: state.getUnhandledErrors().length, skipped: 0, pending: 0 };
  for (const module of state.getTestModules()) {
    for (const test of module.children.allTests()) total[test.result().state]++;
    // A file that does not load has no tests, yet it has failed.
    total.failed += module.errors().length;
  }
  return total;
}
