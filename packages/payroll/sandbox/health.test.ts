import { expect, test } from 'vitest';
import { visitor } from './visitor-for-tests';

test('An employee who turns out to be salaried keeps the entered bonus and gets the salary once', async () => {
  const { book, ask } = visitor('admin');
  const enter = async (description: string, lines: Record<string, object>) => {
    const payPeriod = book.payPeriods.find(
      (one) => one.description === description && one.payPeriodStatusType.id === 'INITIAL',
    )!;
    const payComponents = Object.entries(lines).map(([clientPayCompId, figure]) => ({
      id: null,
      correlationId: `line-${clientPayCompId}`,
      changes: { clientPayCompId, ...figure },
    }));
    const checks = [{ id: { correlationId: `first-${description}` }, changes: {}, payComponents }];
    await ask(`/checks/${payPeriod.primaryId.entityKey}/save`, { payees: [{ pk: '1', checks }] });
    return payPeriod;
  };
  const weeks = await enter('Biweekly', { 1001: { hours: 80 }, 1006: { overrideAmount: 500 } });
  const bonuses = await enter('Bonuses', { 1006: { overrideAmount: 300 } });
  const payee = book.payees.get('1')!;
  book.health.correctPay(payee.person!, { type: 'salary', rate: '2000' });
  expect([weeks, bonuses].map((one) => Number(book.totalsOf(one, [payee]).amount))).toEqual([
    2500, 300,
  ]);
});
