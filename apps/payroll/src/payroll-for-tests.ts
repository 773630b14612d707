import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { CheckChanges } from '@vandrel/payroll/records';
import { bakery } from './companies-for-tests';
import { manifest } from './manifest';
import type { PayrollCheck } from './model/payroll-check';
import { PayrollDataService } from './state/payroll-data-service';
import { PayrollState } from './state/payroll-state';
import { SinglePayrollInitializeManager } from './state/single-payroll-initialize-manager';
import { signInToPayroll } from './visit-for-tests';

export async function loadTexts(language: 'en' | 'es' = 'en') {
  const texts = (manifest.texts ?? []).map((source) =>
    typeof source === 'string' ? source : () => source(language),
  );
  await inject(LocaleService).ready(texts);
}

type Visitor = ReturnType<typeof signInToPayroll>;

/**
 * Opens a sample payroll that hasn't been started. By default it has three workers and three
 * vendors.
 */
export async function openPayroll({
  username = 'admin',
  client = bakery,
  headcount = 3,
  prepare = (_: Visitor): void => undefined,
} = {}) {
  const visitor = signInToPayroll(username);
  const company = visitor.world.company(client.caid)!;
  visitor.world.setHeadcount(company, headcount);
  prepare(visitor);
  const book = visitor.world.book('payroll', company);
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  await inject(SinglePayrollInitializeManager).open(client, payPeriod.primaryId.entityKey);
  /** Returns a payee's checks as the service has them. */
  const storedChecksOf = (payeeId: string) => book.checksOf(payPeriod, book.payees.get(payeeId)!);
  return { ...visitor, book, payPeriod, storedChecksOf, state: inject(PayrollState) };
}

/** Saves a check as if by a colleague. Without `changes`, it saves what was entered here. */
export function saveElsewhere(
  check: PayrollCheck,
  changes: Partial<CheckChanges> = check.toSentCheck().body,
) {
  const checks = [{ id: check.id, changes: {}, payComponents: [], ...changes }];
  return inject(PayrollDataService).saveChecks(inject(PayrollState).key, {
    payees: [{ pk: check.payee.id, checks }],
  });
}
