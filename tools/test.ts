import { createVitest, type TestModule, type Vitest } from 'vitest/node';

const vitest = await createVitest('test', { watch: false });
/** What failed at first, in journeys that got a second try. */
let unsteady: string[] = [];
try {
  await vitest.start(process.argv.slice(2));
  // A busy machine can make a customer's press come too early, but hardly twice.
  const failed = failedJourneys(vitest);
  // A second try forgets the errors.
  unsteady = failed.flatMap(faultsOf);
  // The whole file, because its journeys share one program.
  if (failed.length) await vitest.runTestSpecifications(failed.map((module) => module.toTestSpecification()));
} finally {
  await vitest.close();
}

const { passed, failed, skipped } = totals(vitest);
if (unsteady.length) console.log(`These failed at first. Find out why:\n\n${unsteady.join('\n\n')}\n`);
console.log(`${passed} passed, ${failed} failed, ${skipped} skipped`);
process.exit(failed || !passed ? 1 : 0);

function failedJourneys({ state }: Vitest): TestModule[] {
  return state.getTestModules().filter((module) => module.project.name === 'journeys' && !module.ok());
}

function faultsOf(module: TestModule): string[] {
  const tests = [...module.children.allTests('failed')].map((test) => ({
    name: test.fullName,
    errors: test.result().errors ?? [],
  }));
  return [{ name: '', errors: module.errors() }, ...tests].flatMap(({ name, errors }) =>
    errors.map(({ message, stack }) => {
      const place = stack?.split('\n').find((line) => line.includes('e2e/'));
      return [`${module.relativeModuleId} ${name}`, message, place ?? ''].join('\n').trim();
    }),
  );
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
