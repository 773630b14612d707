import { draw } from '@vandrel/framework/fixtures';
import type { ImportPreviewWorker } from '@vandrel/payroll/records';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { WorkerSelector } from './worker-selector';

test('somebody is found among thousands, of whom only those in sight are drawn', async () => {
  const availableWorkers = Array.from(
    { length: 3000 },
    (_, at) => ({ id: `${at}`, workerName: `Ana ${at}`, refNbr: '' }) as ImportPreviewWorker,
  );
  const onSelectWorker = vi.fn();
  draw(<WorkerSelector {...{ availableWorkers, onSelectWorker }} isDisabled={false} isWrong={false} worker={null} />);
  await page.getByRole('button').first().click();
  await expect.element(page.getByRole('option').first()).toBeVisible();
  expect(page.getByRole('option').elements().length).toBeLessThan(100);
  await page.getByRole('combobox').fill('2718');
  await page.getByRole('option').click();
  expect(onSelectWorker).toHaveBeenCalledWith(availableWorkers[2718]);
});
