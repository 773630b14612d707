import type { World } from '@vandrel/sandbox/world';
import type { BillingDelivery } from '../src/shared/plan-records';
import type { Employer } from './plans';

const ways = ['MAIL', 'EMAIL', 'ONLINE'];
const secondsToChange = 20;

interface Kept {
  billDelivery: string;
  changedAt: number;
}
const keptOf = (world: World, { companyId }: Employer) =>
  world.sharedBook(
    `retirement.billing.${companyId}`,
    (): Kept => ({ billDelivery: 'MAIL', changedAt: 0 }),
  );

export function billingOf(world: World, employer: Employer): BillingDelivery {
  const { billDelivery, changedAt } = keptOf(world, employer);
  return {
    billDelivery,
    billingStatementDeliveryIsProcessing:
      world.now().getTime() - changedAt < secondsToChange * 1000,
  };
}

/**
 * Returns an error code if the change isn't possible. Only one change can be processed at a time. A
 * retry of the same change succeeds, as its response may have been lost.
 */
export function changeBillDelivery(
  world: World,
  employer: Employer,
  { billDelivery }: BillingDelivery,
): string | undefined {
  const kept = keptOf(world, employer);
  if (!billDelivery || !ways.includes(billDelivery)) return 'billDelivery.EnumConstraint';
  if (billDelivery === kept.billDelivery) return undefined;
  if (billingOf(world, employer).billingStatementDeliveryIsProcessing)
    return 'billDelivery.InProcess';
  Object.assign(kept, { billDelivery, changedAt: world.now().getTime() });
  return undefined;
}
