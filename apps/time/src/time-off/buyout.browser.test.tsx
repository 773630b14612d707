import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { timeAccount } from '@vandrel/time/account';
import { durationTypes } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { TimeOffCard } from './time-off-card';

test('An employee can request a payout of hours and cancel the request', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  await button('All time off').click();
  await button('Request payout').click();
  const hours = page.getByLabelText('Hours');
  await expect.element(hours).toBeVisible();
  // Screen readers only announce changes in an element that already exists.
  const amount = document.querySelector<HTMLElement>('form [aria-live]');
  // These texts have to stay as typed. A number field would turn them into 75 or 12.
  for (const unclear of ['7,5', '1/2']) {
    await hours.fill('');
    await userEvent.type(hours, unclear);
    await button('Send request').click();
    await expect.element(hours).toHaveValue(unclear);
    await expect.element(hours).toBeInvalid();
  }
  await hours.fill('8');
  await expect.element(amount).toHaveTextContent('Before taxes, that’s $196.00.');
  await button('Send request').click();
  await page.getByRole('tab', { name: 'Requests' }).click();
  await page
    .getByRole('dialog')
    .getByText(/· Payout$/)
    .click();
  await button('Cancel request').click();
  await button('Cancel request').last().click();
  await expect.element(page.getByText('Your request is canceled.')).toBeVisible();
  // The list with the request is open again.
  await expect
    .element(page.getByRole('tab', { name: 'Requests' }))
    .toHaveAttribute('aria-selected', 'true');
  await expect.element(page.getByRole('dialog').getByText(/· Payout$/)).not.toBeInTheDocument();
});

test('Requesting the same payout again needs a confirmation, even in a new form', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const { bodiesSentTo } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(async () => Card) } },
    'TAHTML_EMP',
    'employee',
  );
  await button('All time off').click();
  const request = async () => {
    await button('Request payout').click();
    await page.getByLabelText('Hours').fill('8');
    await button('Send request').click();
  };
  await request();
  await expect.element(button('Send request')).not.toBeInTheDocument();
  await request();
  await expect.element(page.getByText(/^You already requested the same payout/)).toBeVisible();
  expect(bodiesSentTo('ADD_BUYOUT_REQUEST')).toHaveLength(1);
  await button('Request again').click();
  await expect.poll(() => bodiesSentTo('ADD_BUYOUT_REQUEST')).toHaveLength(2);
});

test('With hours shown as "7:30", time off and payouts use that format and reject "7.30"', async () => {
  const Card = () => <TimeOffCard account={timeAccount()} />;
  const load = async () => {
    const UserPreference = { TimeFormatType: 0, TimeDurationType: durationTypes.MINUTES };
    await timeAccount().call('EMPLOYEE.USER_PREFERENCE.UPDATE_USER_PREFERENCE', { UserPreference });
    return Card;
  };
  const { alter, bodiesSentTo } = await openApplication(
    { ...manifest, applications: { TAHTML_EMP: screen(load) } },
    'TAHTML_EMP',
    'employee',
  );
  alter('GET_TIME_OFF_POLICY', ({ TimeOffPolicyDetails }) => {
    for (const { BuyoutDetail } of TimeOffPolicyDetails)
      if (BuyoutDetail) BuyoutDetail.AvailableBuyoutBalance = 26_400;
  });
  const ask = async (hours: ReturnType<typeof page.getByLabelText>) => {
    await hours.fill('7.30');
    await button('Send request').click();
    await expect.element(hours).toBeInvalid();
    await hours.fill('7:20');
    await button('Send request').click();
    await expect.element(button('Send request')).not.toBeInTheDocument();
  };
  await button('Request time off').click();
  await page.getByLabelText('What kind of time off?').selectOptions('Vacation');
  for (const label of ['First day', 'Last day'])
    await page.getByLabelText(label).fill('2027-01-27');
  await ask(page.getByLabelText(/^Hours on/));
  await button('All time off').click();
  await button('Request payout').click();
  await expect.element(page.getByText('up to 7:20 h')).toBeVisible();
  await ask(page.getByLabelText('Hours'));
  for (const operation of ['ADD_TIME_OFF_REQUEST', 'ADD_BUYOUT_REQUEST'])
    expect(JSON.stringify(bodiesSentTo(operation))).toContain('"HoursPerDay":7.33');
});
