import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import type { PayPeriod } from '@vandrel/payroll/records';
import type { Company } from '@vandrel/sandbox/world';
import { bakery } from '../companies-for-tests';
import { manifest } from '../manifest';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { signInToPayroll } from '../visit-for-tests';
import { ReviewPayrollView } from './review-payroll-view';

/** Opens a sample payroll in which one worker is paid, ready for review. */
export async function openReview(
  client = bakery,
  prepare: (visitor: ReturnType<typeof signInToPayroll>, payPeriod: PayPeriod) => void = () =>
    undefined,
) {
  const visitor = signInToPayroll('admin');
  const company = visitor.world.company(client.caid) as Company;
  const book = visitor.world.book('payroll', company);
  // The last pay period, because its deadline is always some weeks away.
  const payPeriod = book.payPeriods.at(-1)!;
  const pay = (pk: string) => book.payStandard(payPeriod, book.payees.get(pk)!);
  pay([...book.payees.keys()][0]!);
  prepare(visitor, payPeriod);

  const locale = inject(LocaleService);
  for (const texts of manifest.texts!) locale.addTranslationPath(texts);
  await locale.ready();
  await inject(SinglePayrollInitializeManager).open(client, payPeriod.primaryId.entityKey);
  return { ...visitor, book, payPeriod, pay };
}

export const Review = () => (
  <PlaceContext value={placeOf('PAYROLL_HTML')}>
    <ReviewPayrollView />
  </PlaceContext>
);
