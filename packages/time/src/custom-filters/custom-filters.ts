import type { Choice } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '../account/account';

/** Groups of people that a company has defined, to narrow a list by. */
export async function customFilters(company: ClientSelectionItem): Promise<Choice[]> {
  const { DataFilters } = await timeAccount(company).call('ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_FILTERS', {});
  return DataFilters.map(({ FilterID, FilterName }) => ({ id: `${FilterID}`, name: FilterName }));
}
