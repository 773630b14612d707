import { mustAgreeTo } from '@vandrel/framework/notifications';
import { isDoubtfulPay, type PayPeriod } from '@vandrel/people/pay';
import type { Salary } from '../records';
import type { Key } from '../texts/en';
import { payText } from './pay-text';

const periodOf = ({ payPeriod }: Salary) => payPeriod as PayPeriod;

/** Applicants read it, and may hold the company to it. `posted` is what the job’s posting says. */
export async function askAboutPay(salary: Salary | undefined, posted?: Salary): Promise<void> {
  const usual = posted && { amount: posted.maximumPay || posted.minimumPay, per: periodOf(posted) };
  const isDoubtful = (amount?: string) => Boolean(amount) && isDoubtfulPay(amount!, periodOf(salary!), usual);
  if (!salary || !(isDoubtful(salary.minimumPay) || isDoubtful(salary.maximumPay))) return;
  await mustAgreeTo({
    header: 'hiring.pay.doubtful' satisfies Key,
    text: 'hiring.pay.doubtfulText' satisfies Key,
    args: payText(salary),
    yes: 'hiring.pay.doubtfulYes' satisfies Key,
  });
}
