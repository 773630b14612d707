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

/** The bakery has pay periods of two weeks. */
const moved = ({ from, to, selection }: ShownPeriod, periods: number) => ({
  from: addDays(from, 14 * periods),
  to: addDays(to, 14 * periods),
  selection,
});

/** `away`: the number of pay periods from the current one. */
async function open(away = 0) {
  const visitor = signIn('admin');
  await inject(LocaleService).ready([texts]);
  const account = timeAccount(visitor.company);
  const first = await loadPeriodContaining(account, 'PayPeriod');
  const onChange = vi.fn();
  draw(
    <PeriodNavigator
      account={account}
      period={moved(first, away)}
      maxDays={31}
      autoId="period"
      onChange={onChange}
    />,
  );
  return { ...visitor, account, first, onChange };
}

test('Clicking Previous period twice goes back two periods and shows only the last one', async () => {
  const { first, onChange, holdNextAnswer } = await open();
  const release = holdNextAnswer('PAY_PERIOD');
  await button('Previous period').click();
  await button('Previous period').click();
  release();
  await expect.poll(() => onChange.mock.calls).toEqual([[moved(first, -2)]]);
});

test('If a period fails to load, the current one stays and the next click starts from there', async () => {
  const { first, onChange, conditions } = await open();
  conditions.add({ address: 'PAY_PERIOD', status: 500, times: 1 });
  await button('Previous period').click();
  await expect
    .element(page.getByText('We can’t open that period right now. Try again.'))
    .toBeInTheDocument();
  await button('Next period').click();
  await expect.poll(() => onChange.mock.calls).toEqual([[moved(first, 1)]]);
});

test('Switching to weeks while viewing another pay period stays in that period', async () => {
  const { first, onChange } = await open(-1);
  await page.getByRole('combobox').selectOptions('Week');
  const from = addDays(first.from, -14);
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ from, to: addDays(from, 6), selection: 'Week' }]]);
});

test('The current week is shown if the pay period lacks its start or end date', async () => {
  const { account, first, conditions } = await open();
  conditions.add({
    address: 'PAY_PERIOD',
    body: { FromDate: `${first.from}T00:00:00`, WorkWeekStartDay: 1 },
    times: 1,
  });
  const week = await loadPeriodContaining(account, 'PayPeriod');
  expect(week.selection).toBe('Week');
  expect(addDays(week.from, 6)).toEqual(week.to);
});

test('A custom date range can have at most 31 days', async () => {
  const { first, onChange } = await open();
  const to = addDays(first.from, 30);
  await page.getByRole('combobox').selectOptions('CustomDates');
  await expect
    .element(page.getByRole('heading', { name: 'Which days do you want to see?' }))
    .toBeInTheDocument();
  await page.getByLabelText('Last day').fill(addDays(first.from, 31));
  await expect.element(button('Show')).toBeDisabled();
  await page.getByLabelText('Last day').fill(to);
  await button('Show').click();
  await expect
    .poll(() => onChange.mock.calls)
    .toEqual([[{ from: first.from, to, selection: 'CustomDates' }]]);
});
