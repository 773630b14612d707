import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const drawer = page.getByRole('dialog').last();
const send = drawer.getByRole('button', { name: 'Send', exact: true });

async function openDrawer() {
  await inject(DrawerManager).openDrawer('SendRemindersDrawer', 'appDrawer', {
    from: '2026-03-02',
    to: '2026-03-11',
  });
  await expect.element(send).toBeEnabled();
}
async function openReminders() {
  const visitor = await openApplication(manifest, 'TAA_ADMIN');
  visitor.world.setClock('2026-03-12T12:00:00-04:00');
  await openDrawer();
  return visitor;
}

test('Each recipient gets one reminder even if the response is lost, and failed recipients stay selected', async () => {
  const { world, loseNextAnswer, bodiesSentTo } = await openReminders();
  loseNextAnswer('SEND_REMINDERS', 504);
  await send.click();
  await expect
    .element(
      drawer.getByText(
        /Reminders sent: \d+. Not sent: 1.*Valdés, Ines \(Their pay is being calculated/,
      ),
    )
    .toBeVisible();
  const reminded = world.outbox.map(({ to }) => to);
  expect(reminded.length).toBeGreaterThan(5);
  expect(new Set(reminded).size).toEqual(reminded.length);

  await send.click();
  await expect.element(drawer.getByText(/No reminder was sent/)).toBeVisible();
  const [, secondRequest] = bodiesSentTo('SEND_REMINDERS');
  expect(secondRequest.EntriesNeedApproval).toHaveLength(1);
  expect(world.outbox).toHaveLength(reminded.length);
});

test('Reminders that failed to send are not reported as sent', async () => {
  const { world, conditions } = await openReminders();
  conditions.add({ address: 'SEND_REMINDERS', status: 500 });
  conditions.add({ address: 'GET_OUTCOME', status: 500 });
  await send.click();
  await expect
    .element(
      drawer
        .getByRole('alert')
        .or(drawer.getByText(/Something went wrong|try again/i))
        .first(),
    )
    .toBeVisible();
  await expect.element(page.getByText(/Reminders sent/)).not.toBeInTheDocument();
  expect(world.outbox).toEqual([]);
});

test('Closing the drawer before the response and sending again reminds no one twice', async () => {
  const { world, conditions, loseNextAnswer } = await openReminders();
  loseNextAnswer('SEND_REMINDERS', 504);
  conditions.add({ address: 'GET_OUTCOME', status: 500, times: 1 });
  await send.click();
  await expect.element(drawer.getByText('Something went wrong')).toBeVisible();
  const { length } = world.outbox;
  expect(length).toBeGreaterThan(5);
  await drawer.getByRole('button', { name: 'Cancel' }).click();
  await expect.poll(() => drawer.elements()).toHaveLength(0);

  await openDrawer();
  await send.click();
  await expect.element(drawer.getByText(/Reminders sent: \d+. Not sent: 1/)).toBeVisible();
  expect(world.outbox).toHaveLength(length);
});
