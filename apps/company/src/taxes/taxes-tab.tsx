import { useController } from '@vandrel/framework/controller';
import type { Place } from '@vandrel/framework/place';
import { taxReports } from './tax-analytics';
import { TaxList } from './tax-list';
import { TaxStates } from './tax-states';

class TaxesTabController {
  readonly list = new TaxList(() => taxReports);
  connect(place: Place) {
    if (place.company) void this.list.news.run(place.company);
    return this.list.connect(place);
  }
}

/** What the company pays and withholds, and what has lately come with a new place. */
export function TaxesTab() {
  const { list } = useController(() => new TaxesTabController());
  return <TaxStates list={list} />;
}
