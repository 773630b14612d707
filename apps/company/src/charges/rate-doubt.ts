import type { Figure } from '@vandrel/company/records';
import { rateText } from '@vandrel/framework/money';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import { isDoubtfulPay } from '@vandrel/people/pay';
import type { Key } from '../texts/en';

/** An hourly rate that many may be paid by. One that was there before, or isn't seen, is nobody's slip. */
export async function askAboutRate(amount: Figure | null | undefined, present?: Figure | null): Promise<void> {
  const isNew = amount && Number(amount) !== Number(present);
  if (!isNew || !isDoubtfulPay(`${amount}`, 'HOUR')) return;
  await mustAgreeTo({
    header: 'company.rate.doubtful' satisfies Key,
    text: 'company.rate.doubtfulText' satisfies Key,
    args: rateText(amount),
    yes: 'qel.core.label.save',
  });
}
