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

/** A payroll of the sample world in which one person is paid, ready to be reviewed. */
export async function openReview(
  client = bakery,
  before: (visitor: ReturnType<typeof signInToPayroll>, payPeriod: PayPeriod) => void = () => undefined,
) {
  const visitor = signInToPayroll('admin');
  const company = visitor.world.company(client.caid) as Company;
  const book = visitor.world.book('payroll', company);
  // Its deadline is some weeks away on every day of the year.
  const payPeriod = book.payPeriods.at(-1)!;
  const pay = (pk: string) => book.payStandard(payPeriod, book.payees.get(pk)!);
  pay([...book.payees.keys()][0]!);
  before(visitor, payPeriod);

  const locale = inject(LocaleService);
  for (const texts of manifest.texts!) locale.addTranslationPath(texts);
  await locale.ready();
  await inject(SinglePayrollInitializeManager).open(client, payPeriod.primaryId.entityKey);
  return { ...visitor, book, payPeriod, pay };
}

/** The page, where payroll has it. */
export const Review = () => (
  <PlaceContext value={placeOf('PAYROLL_HTML')}>
    <ReviewPayrollView />
  </PlaceContext>
);
