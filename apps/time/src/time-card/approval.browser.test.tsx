import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeCard } from './time-card';

test('A failed approval is reported with its dates if the employee has moved to another period', async () => {
  const alone = {
    ...manifest,
    applications: { TAHTML_EMP: screen(async () => () => <TimeCard account={timeAccount()} />) },
  };
  const { conditions, holdNextAnswer } = await openApplication(alone, 'TAHTML_EMP', 'bookkeeper');
  const range = page.getByRole('heading', { level: 3 });
  await expect.element(button('Approve all')).toBeVisible();
  const approvedRange = range.element().textContent;
  conditions.add({ address: 'APPROVE_SHIFTS', status: 500, times: 1 });
  const release = holdNextAnswer('APPROVE_SHIFTS');
  await button('Approve all').click();
  await button('Approve').click();
  await button('Previous pay period').click();
  await expect.element(range).not.toHaveTextContent(approvedRange);
  release();
  await expect
    .element(page.getByText(`${approvedRange}: Your last change wasn’t saved`))
    .toBeVisible();
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
});
