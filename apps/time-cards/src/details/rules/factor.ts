import { rateText } from '@vandrel/framework/money';
import { mustAgreeTo } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';
import { rateIn } from './rules';

/** "1.5", as in time and a half, or "2": few are paid so many dollars an hour. */
const highestFactor = 3;

const question = {
  header: 'vandrel.app.time.card.rules.factor',
  text: 'vandrel.app.time.card.rules.factorText',
  yes: 'qel.core.label.save',
} as const satisfies Record<string, Key | 'qel.core.label.save'>;

/** Asks about what is more likely a factor than an hourly rate. */
export async function agreeToRates(rates: readonly string[]): Promise<void> {
  const factor = rates.map(rateIn).find((rate) => rate && Number(rate) <= highestFactor);
  if (factor) await mustAgreeTo({ ...question, args: [rateText(factor)] });
}
