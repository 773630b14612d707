import { mustAgreeTo } from '@vandrel/framework/notifications';
import { isDoubtfulPay, type PayPeriod } from '@vandrel/people/pay';
import type { Salary } from '../records';
import type { Key } from '../texts/en';
import { payText } from './pay-text';

/** Applicants read it, and may hold the company to it. */
export async function askAboutPay(salary: Salary | undefined): Promise<void> {
  const isDoubtful = (amount?: string) => Boolean(amount) && isDoubtfulPay(amount!, salary!.payPeriod as PayPeriod);
  if (!salary || !(isDoubtful(salary.minimumPay) || isDoubtful(salary.maximumPay))) return;
  await mustAgreeTo({
    header: 'hiring.pay.doubtful' satisfies Key,
    text: 'hiring.pay.doubtfulText' satisfies Key,
    args: payText(salary),
    yes: 'hiring.pay.doubtfulYes' satisfies Key,
  });
}
