import { addDays, today, weekStart } from '@vandrel/core/day';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { expectSameInAnyOrder } from '@vandrel/sandbox/any-order-for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { sendNotice } from '@vandrel/time/notices';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

async function openCard() {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const application = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  return { ...application, ask: () => button('Request time off').click() };
}

test('The selected last day stays while the first day is being typed', async () => {
  const { ask } = await openCard();
  await ask();
  const firstDayField = page.getByLabelText('First day');
  const lastDayField = page.getByLabelText('Last day');
  await firstDayField.fill('2027-01-28');
  await expect.element(lastDayField).toHaveValue('2027-01-28');
  await lastDayField.fill('2027-02-10');
  for (const day of ['2027-02-28', '2027-02-05']) await firstDayField.fill(day);
  await expect.element(lastDayField).toHaveValue('2027-02-10');
});

test('A time off request is the same regardless of the order in which its fields are filled', async () => {
  const firstDay = addDays(weekStart(today()), 28);
  const fieldNamed = (name: string) => page.getByLabelText(name, { exact: true });
  const { ask } = await openCard();
  await expectSameInAnyOrder({
    fields: {
      'First day': [addDays(firstDay, 9), addDays(firstDay, 2)],
      'Last day': [addDays(firstDay, 4), addDays(firstDay, 3)],
      Type: ['Sick time', 'Vacation'],
    },
    open: ask,
    enter: (name, value) =>
      name === 'Type'
        ? page.getByRole('combobox').selectOptions(value)
        : fieldNamed(name).fill(value),
    outcome: async () => {
      await expect.element(button('Send request')).toBeEnabled();
      const form = fieldNamed('First day').element().closest('form')!;
      const fields = form.querySelectorAll<HTMLInputElement>('input, select');
      const values = [...fields].map((field) => field.value);
      await button('Cancel').click();
      await button('Leave without saving').click();
      return values;
    },
  });
});

test('A day whose time off was just canceled can be requested again', async () => {
  const { ask, world, conditions } = await openCard();
  const { people, timeOff } = world.book('time', world.company('A10071')!)!;
  const days = timeOff
    .requestsOf(people.find(({ weid }) => weid === 'W1000')!)
    .flatMap((request) => request.days);
  const [futureDay] = days.filter(({ day }) => day > today());
  for (const day of days) day.status = 'Requested';
  sendNotice('MY_PLANS_CHANGED', undefined);
  await expect.element(page.getByText('Pending').first()).toBeVisible();
  for (const day of days) day.status = 'CancellationApproved';
  conditions.add({ address: 'GET_TIME_OFF_REQUESTS', delay: 500 });
  sendNotice('MY_PLANS_CHANGED', undefined);
  await ask();
  await page.getByRole('combobox').selectOptions('Personal day');
  await page.getByLabelText('First day').fill(futureDay!.day);
  await expect.element(button('Send request')).toBeEnabled();
});
