import { page as screen } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { tell } from '@vandrel/time/notices';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

afterEach(() => void vi.useRealTimers());

test('who looks at their next days off hears within a minute that they are approved', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const { world } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  const { people, timeOff } = world.book('time', world.company('A10071')!)!;
  const days = timeOff.requestsOf(people.find(({ weid }) => weid === 'W1000')!).flatMap((request) => request.days);
  const decide = (status: 'Requested' | 'Approved') => {
    for (const day of days) day.status = status;
  };
  decide('Requested');
  tell('MY_PLANS_CHANGED', undefined);
  await expect.element(page.getByText('Pending')).toBeVisible();
  decide('Approved');
  vi.setSystemTime(Date.now() + 60_000);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('Approved')).toBeVisible();
});
