import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

test('Canceling a time off request again after a lost response reports it as canceled', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const { conditions, loseNextAnswer, world } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  const { people, timeOff } = world.book('time', 'A10071');
  const days = timeOff
    .requestsOf(people.find(({ weid }) => weid === 'W1000')!)
    .flatMap((request) => request.days);
  for (const day of days) day.status = 'Requested';
  await button('All time off').click();
  await page.getByRole('tab', { name: 'Requests' }).click();
  await page.getByRole('dialog').getByText('Pending').first().click();
  loseNextAnswer('CANCEL_TIME_OFF_REQUEST', 504);
  conditions.add({ address: 'time', status: 500 });
  await button('Cancel request').click();
  await button('Cancel request').last().click();
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  expect(days.some(({ status }) => status === 'CancellationApproved')).toBe(true);
  conditions.clear();
  await button('Cancel request').click();
  await button('Cancel request').last().click();
  await expect.element(page.getByText('Your request is canceled.')).toBeVisible();
});
