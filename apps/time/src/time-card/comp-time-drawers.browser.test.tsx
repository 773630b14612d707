import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeCard } from './time-card';

test('After requesting comp time, the employee is back at the top of the time card', async () => {
  await page.viewport(1000, 600);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const alone = {
    ...manifest,
    applications: { TAHTML_EMP: screen(async () => () => <TimeCard account={timeAccount()} />) },
  };
  await openApplication(alone, 'TAHTML_EMP', 'employee');
  const MissingPunches = [
    { TransactionLocalDateTime: '2026-03-03T17:30:00', TransactionType: '3', EmployeeNote: '' },
  ];
  await timeAccount().call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches });
  sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
  await expect.element(page.getByText('Overtime')).toBeVisible();
  await button('Comp time').click();
  await page.getByLabelText('Hours').fill('2');
  await button('Request comp time').click();
  await expect.element(button('Comp time')).toHaveFocus();
  await expect.element(page.getByRole('heading', { level: 3 })).toBeInViewport();
});
