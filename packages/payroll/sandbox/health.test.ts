import { expect, test } from 'vitest';
import { bonusId, regularPayId } from './companies/catalogue';
import { enteredCheck, enteredLine, visitor } from './visitor-for-tests';

test('An employee who turns out to be salaried keeps the entered bonus and gets the salary once', async () => {
  const { book, payPeriod, saveChecks } = visitor('admin');
  const bonusPayPeriod = book.payPeriods.find(({ description }) => description === 'Bonuses')!;
  const hours = enteredLine(regularPayId, { hours: 80 });
  const bonus = (overrideAmount: number) => enteredLine(bonusId, { overrideAmount });
  await saveChecks(payPeriod, '1', enteredCheck('regular', hours, bonus(500)));
  await saveChecks(bonusPayPeriod, '1', enteredCheck('bonus', bonus(300)));

  const payee = book.payees.get('1')!;
  book.health.correctPay(payee.person!, { type: 'salary', rate: '2000' });
  expect(book.totalsOf(payPeriod, [payee]).amount).toBe(2500);
  expect(book.totalsOf(bonusPayPeriod, [payee]).amount).toBe(300);
});
