import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { bakery } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollMessageService } from './payroll-message-service';

test('Errors for two employees with the same name identify each of them', async () => {
  const { state } = await openPayroll({
    prepare: ({ world }) => {
      for (const person of world.company(bakery.caid)!.people.slice(0, 2))
        Object.assign(person, { firstName: 'Luca', lastName: 'Haas' });
    },
  });
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const checks = state.payeeList.flatMap((payee) => payee.checks ?? []);
  for (const check of checks)
    check.messages = [{ messageText: 'Too many hours.', messageType: 'ERROR' } as any];
  const { messages } = inject(PayrollMessageService).getDecoratedMessageGroup(checks);
  const texts = messages.map(({ messageText }) => messageText);
  expect(texts.filter((text) => text.startsWith('Luca Haas'))).toEqual([
    'Luca Haas (101): Too many hours.',
    'Luca Haas (102): Too many hours.',
  ]);
});
