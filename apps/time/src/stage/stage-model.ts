import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { TimeAccount } from '@vandrel/time/account';
import { productsInUse } from '@vandrel/time/products';
import type { TimePreference } from '@vandrel/time/records';

/** Which cards of the overview concern somebody, beside the clock. */
export interface StageModel {
  canViewAgenda: boolean;
  hasTimeOff: boolean;
}

export async function loadStageModel(account: TimeAccount, company: ClientSelectionItem | undefined): Promise<StageModel> {
  const [features, preference] = await Promise.all([account.features(), account.preference()]);
  return stageModel(features, preference, productsInUse(company));
}

export function stageModel(
  features: ReadonlySet<string>,
  { ScheduleEnabled = false, TimeOffEnabled = false }: Pick<TimePreference, 'ScheduleEnabled' | 'TimeOffEnabled'>,
  products: ReadonlySet<string>,
): StageModel {
  const isElsewhere = features.has('TRELMANTIS');
  const hasAccruals = features.has('TIMEOFFACCRUALS');
  return {
    canViewAgenda: !features.has('TIMEOFFMANAGEMENT') && (ScheduleEnabled || (!isElsewhere && hasAccruals && TimeOffEnabled)),
    hasTimeOff:
      !isElsewhere && (features.has('REMOVE_TOA_PRODUCT_CHECK_FOR_PTO') ? hasAccruals && products.has('QUONTIME') : products.has('TOA')),
  };
}
