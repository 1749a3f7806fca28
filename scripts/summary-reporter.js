import { relative } from 'node:path';

/**
 * Ends a run with one plain line, after the tests that passed only when tried again, with what had failed.
 * A file that fails to load or to clean up, and a stray error, count as failures.
 */
export default class SummaryReporter {
  /** @param {readonly import('vitest/node').TestModule[]} files @param {readonly unknown[]} strayErrors */
  onTestRunEnd(files, strayErrors) {
    /** @param {import('vitest/node').TestModule} file @param {'passed' | 'failed' | 'skipped'} state */
    const count = (file, state) => [...file.children.allTests(state)].length;
    let passed = 0;
    let skipped = 0;
    let failed = strayErrors.length;
    for (const file of files) {
      passed += count(file, 'passed');
      skipped += count(file, 'skipped');
      failed += count(file, 'failed') || (file.state() === 'failed' ? 1 : 0);
      for (const test of file.children.allTests('passed')) {
        if (!test.diagnostic()?.flaky) continue;
        const errors = test.result().errors?.map(({ message, stacks }) => {
          const { file, line } = stacks?.find(({ file }) => file.includes('.test.')) ?? {};
          return `\n  ${message}${file ? `\n  at ${relative('', file)}:${line}` : ''}`;
        });
        console.log(`Tried again: ${file.relativeModuleId}: ${test.fullName}${errors?.join('')}`);
      }
    }
    console.log(`${passed} passed, ${failed} failed${skipped > 0 ? `, ${skipped} skipped` : ''}`);
  }
}
