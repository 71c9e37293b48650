import { createVitest, type TestModule, type Vitest } from 'vitest/node';

const vitest = await createVitest('test', { watch: false });
let unsteady: TestModule[] = [];
try {
  await vitest.start(process.argv.slice(2));
  // A busy machine can make a customer's press come too early, but hardly twice.
  unsteady = failedJourneys(vitest);
  // The whole file, because its journeys share one program.
  if (unsteady.length) await vitest.runTestSpecifications(unsteady.map((module) => module.toTestSpecification()));
} finally {
  await vitest.close();
}

const { passed, failed, skipped } = totals(vitest);
for (const { relativeModuleId } of unsteady) console.log(`${relativeModuleId} failed at first: find out why.`);
console.log(`${passed} passed, ${failed} failed, ${skipped} skipped`);
process.exit(failed || !passed ? 1 : 0);

function failedJourneys({ state }: Vitest): TestModule[] {
  return state.getTestModules().filter((module) => module.project.name === 'journeys' && !module.ok());
}

/** What the last run of each file found. */
function totals({ state }: Vitest): Record<'passed' | 'failed' | 'skipped' | 'pending', number> {
  const modules = state.getTestModules();
  // Files whose browser never came are known by their path alone, and a second try forgets the error.
  const unread = state.getPaths().length - modules.length;
  const total = { passed: 0, failed: state.getUnhandledErrors().length + unread, skipped: 0, pending: 0 };
  for (const module of modules) {
    for (const test of module.children.allTests()) total[test.result().state]++;
    // A file that does not load has no tests, yet it has failed.
    total.failed += module.errors().length;
  }
  return total;
}
