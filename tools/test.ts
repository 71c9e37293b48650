import { createVitest, type TestModule, type Vitest } from 'vitest/node';

const vitest = await createVitest('test', { watch: false });
/** Errors of the first run, for journeys that ran a second time. */
let unsteady: string[] = [];
try {
  await vitest.start(process.argv.slice(2));
  // Runs failed journeys again. On a busy machine, a simulated click can come too early, but hardly twice.
  const failed = failedJourneys(vitest);
  // Collected now, because the second run discards the errors.
  unsteady = failed.flatMap(faultsOf);
  // Runs the whole file, because its journeys share one program.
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

/** Counts the results of the last run of each file. */
function totals({ state }: Vitest): Record<'passed' | 'failed' | 'skipped' | 'pending', number> {
  const modules = state.getTestModules();
  // Files whose browser never started have a path but no module. Their error is lost after a second run.
  const unread = state.getPaths().length - modules.length;
  const total = { passed: 0, failed: state.getUnhandledErrors().length + unread, skipped: 0, pending: 0 };
  for (const module of modules) {
    for (const test of module.children.allTests()) total[test.result().state]++;
    // A file that fails to load has no tests, but still counts as failed.
    total.failed += module.errors().length;
  }
  return total;
}
