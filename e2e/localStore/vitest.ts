/** Stands in for vitest where the store's tests run in a page: it collects them, and the page runs them. */
import {
  ASYMMETRIC_MATCHERS_OBJECT,
  chai,
  JestAsymmetricMatchers,
  JestChaiExpect,
  JestExtend,
  setState,
} from '@vitest/expect';

interface Test {
  name: string;
  run(): unknown;
}
const tests: Test[] = [];

const addTest = (name: string, run: () => unknown) => void tests.push({ name, run });

const each = (rows: unknown[]) => (name: string, run: (...row: unknown[]) => unknown) => {
  for (const row of rows) {
    const values = Array.isArray(row) ? (row as unknown[]) : [row];
    addTest(name.replace('%s', String(values[0])), () => run(...values));
  }
};

export const test = Object.assign(addTest, { each });
export const beforeAll = (run: () => unknown) => addTest('before all', run);

chai.use(JestExtend);
chai.use(JestChaiExpect);
chai.use(JestAsymmetricMatchers);
const matchers = (globalThis as unknown as Record<symbol, object>)[ASYMMETRIC_MATCHERS_OBJECT];
export const expect = Object.assign(
  (value: unknown, message?: string) => chai.expect(value, message),
  chai.expect,
  matchers,
);
setState({ assertionCalls: 0 }, expect as never);

/** The failures, each with the name of its test. */
export const runTests = async () => {
  const failures: string[] = [];
  for (const { name, run } of tests) {
    try {
      await run();
    } catch (error) {
      failures.push(`${name}: ${String(error)}`);
    }
  }
  return { count: tests.length, failures };
};
