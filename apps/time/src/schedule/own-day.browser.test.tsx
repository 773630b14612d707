import { addDays, today, weekStart } from '@vandrel/core/day';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { OwnDay } from './own-day';

/**
 * A Tuesday on which the baker works. It is far enough in the future for her to offer the shift.
 */
const tuesday = weekStart(addDays(today(), 14), 2);

async function openDay() {
  const Day = () => <OwnDay account={timeAccount()} selectedDate={tuesday} />;
  const alone = { ...manifest, applications: { TAHTML_EMP: screen(async () => Day) } };
  const visitor = await openApplication(alone, 'TAHTML_EMP', 'employee');
  const offer = async () => {
    await button('Offer to colleagues').click();
    await button('Offer shift').click();
  };
  return { ...visitor, offer };
}

test.each<[what: string, lose: (visitor: Awaited<ReturnType<typeof openDay>>) => void]>([
  ['was lost', ({ loseNextAnswer }) => loseNextAnswer('POST_SCHEDULED_SHIFTS')],
  ['says nothing', ({ alter }) => alter('POST_SCHEDULED_SHIFTS', ({ value }) => value.splice(0))],
])('A shift offer whose response %s still counts and isn’t sent again', async (_what, lose) => {
  const visitor = await openDay();
  const { offer, bodiesSentTo } = visitor;
  lose(visitor);
  await offer();
  await expect.element(button('Withdraw offer')).toBeVisible();
  expect(page.getByText('Your shift wasn’t offered').elements()).toHaveLength(0);
  expect(bodiesSentTo('POST_SCHEDULED_SHIFTS')).toHaveLength(1);
});

test('A shift can still be offered after the service has refused the offer', async () => {
  const { offer, alter } = await openDay();
  alter('POST_SCHEDULED_SHIFTS', ({ value }) =>
    Object.assign(value[0], { IsOperationSuccess: false }),
  );
  await offer();
  await expect.element(page.getByText('Your shift wasn’t offered')).toBeVisible();
  await expect.element(button('Offer to colleagues')).toBeVisible();
});

test('Withdrawing an offer that a colleague has already accepted says so and removes the shift', async () => {
  const { offer, world } = await openDay();
  await offer();
  await expect.element(button('Withdraw offer')).toBeVisible();
  const { roster, people } = world.book('time', 'A10071');
  const [shift] = roster.shiftsOn(people.find(({ weid }) => weid === 'W1000')!, tuesday);
  roster.change(shift!, { weid: 'W1007' });
  await button('Withdraw offer').click();
  await expect.element(page.getByText('Someone else works this shift now.')).toBeVisible();
  expect(button('Withdraw offer').elements()).toHaveLength(0);
});
