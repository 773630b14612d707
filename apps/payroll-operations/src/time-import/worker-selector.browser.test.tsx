import { draw } from '@vandrel/framework/fixtures';
import type { ImportPreviewWorker } from '@vandrel/payroll/records';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { WorkerSelector } from './worker-selector';

test('An employee is found among thousands while only the visible options are rendered', async () => {
  const availableWorkers = Array.from(
    { length: 3000 },
    (_, index) =>
      ({ id: `${index}`, workerName: `Ana ${index}`, refNbr: '' }) as ImportPreviewWorker,
  );
  const onSelectWorker = vi.fn();
  draw(
    <WorkerSelector
      availableWorkers={availableWorkers}
      onSelectWorker={onSelectWorker}
      isDisabled={false}
      isWrong={false}
      worker={null}
    />,
  );
  await page.getByRole('button').first().click();
  await expect.element(page.getByRole('option').first()).toBeVisible();
  expect(page.getByRole('option').elements().length).toBeLessThan(100);
  await page.getByRole('combobox').fill('2718');
  await page.getByRole('option').click();
  expect(onSelectWorker).toHaveBeenCalledWith(availableWorkers[2718]);
});
