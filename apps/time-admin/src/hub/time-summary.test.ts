import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { loadBreakdown } from './time-summary';

test('Extra fields in the response don’t shift the totals to other names', async () => {
  const { company, alter } = signIn('admin');
  const read = () => loadBreakdown(timeAccount(company), { from: '2026-12-14', to: '2026-12-15' });
  const figuresBefore = await read();
  expect(figuresBefore.map(({ figure }) => figure.name)).toContain('workedHours');
  alter('GET_TIME_TOTALS_BY_DAY', (answer) => {
    const figures = Object.entries(answer);
    for (const [name] of figures) delete answer[name];
    Object.assign(
      answer,
      { Success: true, StatusCode: 200, Value: null },
      Object.fromEntries(figures),
    );
  });
  expect(await read()).toEqual(figuresBefore);
});
