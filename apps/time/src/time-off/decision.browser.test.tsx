import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

async function openCard() {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const { world } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  const { people, timeOff } = world.book('time', 'A10071');
  const days = timeOff
    .requestsOf(people.find(({ weid }) => weid === 'W1000')!)
    .flatMap((request) => request.days);
  const decide = (status: 'Requested' | 'Approved') => {
    for (const day of days) day.status = status;
  };
  decide('Requested');
  sendNotice('MY_PLANS_CHANGED', undefined);
  await expect.element(page.getByText('Pending')).toBeVisible();
  return decide;
}

test('The time off card shows a new approval within a minute', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const decide = await openCard();
  decide('Approved');
  vi.setSystemTime(Date.now() + 60_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('Approved')).toBeVisible();
});

test('Canceling a request that was just approved tells the employee that their manager will review it', async () => {
  const decide = await openCard();
  await button('All time off').click();
  await page.getByRole('tab', { name: 'Requests' }).click();
  await page.getByRole('dialog').getByText('Pending').first().click();
  await button('Cancel request').click();
  decide('Approved');
  await button('Cancel request').last().click();
  await expect.element(page.getByText('Your manager will review your cancellation.')).toBeVisible();
});
