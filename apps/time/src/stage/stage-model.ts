import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isUnknownUserError, type TimeAccount } from '@vandrel/time/account';
import { productsInUse } from '@vandrel/time/products';
import type { TimePreference } from '@vandrel/time/records';

/** Which parts the employee can see besides the clock. */
interface StageModel {
  canViewAgenda: boolean;
  canViewCalendar: boolean;
  hasTimeOff: boolean;
  /** True if the company manages time off in the older service. */
  hasOlderTimeOff: boolean;
}

export async function loadStageModel(
  account: TimeAccount,
  company: ClientSelectionItem | undefined,
): Promise<StageModel> {
  const [features, preference, isTimeUser] = await Promise.all([
    account.features(),
    account.preference(),
    isKnownToTimeService(account),
  ]);
  return isTimeUser
    ? stageModel(features, preference, productsInUse(company))
    : { canViewAgenda: false, canViewCalendar: false, hasTimeOff: false, hasOlderTimeOff: false };
}

async function isKnownToTimeService(account: TimeAccount): Promise<boolean> {
  try {
    await account.user();
    return true;
  } catch (error) {
    if (isUnknownUserError(error)) return false;
    throw error;
  }
}

export function stageModel(
  features: ReadonlySet<string>,
  {
    ScheduleEnabled = false,
    TimeOffEnabled = false,
  }: Pick<TimePreference, 'ScheduleEnabled' | 'TimeOffEnabled'>,
  products: ReadonlySet<string>,
): StageModel {
  const isElsewhere = features.has('TRELMANTIS');
  const hasAccruals = features.has('TIMEOFFACCRUALS');
  const canViewCalendar = ScheduleEnabled || (!isElsewhere && hasAccruals && TimeOffEnabled);
  const hasProduct = features.has('REMOVE_TOA_PRODUCT_CHECK_FOR_PTO')
    ? hasAccruals && products.has('QUONTIME')
    : products.has('TOA');
  return {
    canViewAgenda: !features.has('TIMEOFFMANAGEMENT') && canViewCalendar,
    canViewCalendar,
    hasTimeOff: !isElsewhere && hasProduct,
    hasOlderTimeOff: isElsewhere,
  };
}
