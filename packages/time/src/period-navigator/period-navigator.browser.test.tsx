import { addDays } from '@vandrel/core/day';
import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { button } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { timeAccount } from '../account/account';
import { signIn } from '../for-tests/for-tests';
import { texts } from '../texts/texts';
import { loadPeriodContaining } from './neighbours';
import { PeriodNavigator, type ShownPeriod } from './period-navigator';

/** The length of the bakery's pay periods. */
const twoWeeks = 14;
const movedBy = (count: number, { from, to, selection }: ShownPeriod) => ({
  from: addDays(from, twoWeeks * count),
  to: addDays(to, twoWeeks * count),
  selection,
});

/** Opens the current pay period, or, with -1, the one before it. */
async function openPeriod(offset = 0) {
  const visitor = signIn('admin');
  await inject(LocaleService).ready([texts]);
  const account = timeAccount(visitor.company);
  const current = await loadPeriodContaining(account, 'PayPeriod');
  const onChange = vi.fn();
  draw(
    <PeriodNavigator
      account={account}
      period={movedBy(offset, current)}
      maxDays={31}
      autoId="period"
      onChange={onChange}
    />,
  );
  return { ...visitor, account, current, onChange };
}

test('Clicking Previous period twice goes back two periods and shows only the last one', async () => {
  const { current, onChange, holdNextAnswer } = await openPeriod();
  const release = holdNextAnswer('PAY_PERIOD');
  await button('Previous period').click();
  await button('Previous period').click();
  release();
  await expect.poll(() => onChange.mock.calls).toEqual([[movedBy(-2, current)]]);
});

test('If a period fails to load, the current one stays and the next click starts from there', async () => {
  const { current, onChange, conditions } = await openPeriod();
  conditions.add({ address: 'PAY_PERIOD', status: 500, times: 1 });
  await button('Previous period').click();
  await expect
    .element(page.getByText('We can’t open that period right now. Try again.'))
    .toBeInTheDocument();
  await button('Next period').click();
  await expect.poll(() => onChange.mock.calls).toEqual([[movedBy(1, current)]]);
});

test('Switching to weeks while viewing another pay period stays in that period', async () => {
  const { current, onChange } = await openPeriod(-1);
  await page.getByRole('combobox').selectOptions('Week');
  const from = addDays(current.from, -twoWeeks);
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ from, to: addDays(from, 6), selection: 'Week' }]]);
});

test('The current week is shown if the pay period lacks its start or end date', async () => {
  const { account, current, conditions } = await openPeriod();
  conditions.add({
    address: 'PAY_PERIOD',
    body: { FromDate: `${current.from}T00:00:00`, WorkWeekStartDay: 1 },
    times: 1,
  });
  const week = await loadPeriodContaining(account, 'PayPeriod');
  expect(week.selection).toBe('Week');
  expect(addDays(week.from, 6)).toEqual(week.to);
});

test('A custom date range can have at most 31 days', async () => {
  const { current, onChange } = await openPeriod();
  const to = addDays(current.from, 30);
  await page.getByRole('combobox').selectOptions('CustomDates');
  await expect
    .element(page.getByRole('heading', { name: 'Which days do you want to see?' }))
    .toBeInTheDocument();
  await page.getByLabelText('Last day').fill(addDays(current.from, 31));
  await expect.element(button('Show')).toBeDisabled();
  await page.getByLabelText('Last day').fill(to);
  await button('Show').click();
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ from: current.from, to, selection: 'CustomDates' }]]);
});
