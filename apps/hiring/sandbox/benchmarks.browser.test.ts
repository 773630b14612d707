import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { BenchmarkApplication } from '../src/benchmarks/records';
import { benchmarkScript } from './benchmarks-script';
import { benchmarkSitePath } from './benchmarks-site';

test('The benchmark service shows the pay for an allowed job, and the reason if a job is denied', async () => {
  signInToSandbox('group');
  // The calls that a page collects until the script has loaded.
  const early: unknown[][] = [];
  const visier = Object.assign((...call: unknown[]) => early.push(call), { q: early });
  vi.stubGlobal('visier', visier);
  const requested = vi.fn();
  const ready = new Promise<BenchmarkApplication>((resolve) => {
    visier(
      'bootstrap',
      { visierUrl: `${benchmarkSitePath}/jobs/`, idpUrl: `${benchmarkSitePath}/identity/E0121` },
      resolve,
    );
    visier('on', 'JOB_REQUESTED', requested);
  });
  new Function(benchmarkScript)();
  const end = (await ready).render(document.body);
  const { visier: trigger } = window as unknown as { visier: typeof visier };

  await button('Show pay: Shop manager').click();
  expect(requested).toHaveBeenCalledExactlyOnceWith({ jobId: 'B101', jobName: 'Shop manager' });
  trigger('trigger', 'DENY_JOBS', { message: 'Buy credits first.' });
  await expect.element(page.getByText('Buy credits first.')).toBeVisible();

  await button('Show pay: Shop manager').click();
  trigger('trigger', 'ALLOW_JOBS', {
    jobIds: [{ jobId: 'B101', expiresAt: Math.floor(Date.now() / 1000) + 60 }],
  });
  await expect.element(page.getByText('$28.75')).toBeVisible();
  end();
  expect(document.body.textContent).not.toContain('$28.75');
});
