import { useController } from '@vandrel/framework/controller';
import type { Place } from '@vandrel/framework/place';
import { taxAnalytics } from './tax-analytics';
import { TaxListController } from './tax-list-controller';
import { TaxStates } from './tax-states';

class TaxesTabController {
  readonly list = new TaxListController(() => taxAnalytics);
  connect(place: Place) {
    if (place.company) void this.list.newStateLookup.clearAndLoad(place.company);
    return this.list.connect(place);
  }
}

/** The tab with the company's taxes. It marks states that were recently added by a new location. */
export function TaxesTab() {
  const { list } = useController(() => new TaxesTabController());
  return <TaxStates list={list} />;
}
