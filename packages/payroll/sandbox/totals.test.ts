import { expect, test } from 'vitest';
import type { CheckStubRecord } from '../src/records/records';
import { cashFor } from './totals';
import { visitor } from './visitor-for-tests';

test('what somebody has had by a manual check is neither debited nor deposited once more, nor credited when that is voided', async () => {
  const { book, ask } = visitor('admin');
  const [payPeriod, next] = book.payPeriods.filter((one) => one.payPeriodStatusType.id === 'INITIAL');
  const bonus = { id: null, correlationId: 'bonus', changes: { clientPayCompId: '1006', overrideAmount: 1000 } };
  const changes = { checkType: { value: 'MANUAL' }, checkParameters: { checkEntryMethod: 'ENTERED' }, netPayAmount: 800 };
  const tax = { id: 'tax', name: 'Federal Income Tax', state: null, changes: { amount: 200 } };
  const checks = [{ id: { correlationId: 'manual' }, changes, payComponents: [bonus], withholdings: [tax] }];
  await ask(`/checks/${payPeriod!.primaryId.entityKey}/save`, { payees: [{ pk: '1', checks }] });
  const cash = (one = payPeriod!) => Object.values(cashFor(book, one)).map(String);
  expect(cash()).toEqual(['1000', '800', '0', '200']);

  payPeriod!.payPeriodStatusType.id = 'RELEASED';
  const payee = book.payees.get('1')!;
  book.voidCheck(next!, payee, book.checksOf(payPeriod!, payee)[0]!);
  expect(cash(next)).toEqual(['-1000', '-800', '0', '-200']);
  const { data } = await ask<CheckStubRecord[]>(`/checkstubs?workerid=1&payperiodids=${payPeriod!.primaryId.entityKey}`);
  expect(data.map(({ kind }) => kind)).toEqual(['CHECK']);
});
