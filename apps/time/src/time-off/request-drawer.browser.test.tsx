import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

test('the last day stays as it was chosen while another first day is typed, part by part', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  await openApplication({ ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } }, 'TAHTML_EMP', 'employee');
  await page.getByRole('button', { name: 'Request time off', exact: true }).click();
  const [first, last] = [page.getByLabelText('First day'), page.getByLabelText('Last day')];
  await first.fill('2027-01-28');
  await expect.element(last).toHaveValue('2027-01-28');
  await last.fill('2027-02-10');
  for (const day of ['2027-02-28', '2027-02-05']) await first.fill(day);
  await expect.element(last).toHaveValue('2027-02-10');
});
