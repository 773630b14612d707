import type { Choice, Filters } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import type { TimeFilter } from './time-filters';

type Offer = Load<readonly Choice[], [ClientSelectionItem]>;

/** What can be chosen in the dialog. It is asked for when somebody opens it; from then on they never wait for it again. */
export class FilterOffers {
  private readonly offers = new Map<string, Offer>();
  private readonly features = new Load((company: ClientSelectionItem) => timeAccount(company).features());
  private company: ClientSelectionItem | undefined;
  private askedFor: ClientSelectionItem | undefined;

  constructor(
    readonly filters: Filters<any>,
    private readonly names: readonly string[],
  ) {
    for (const name of names) {
      const filter = this.filterOf(name);
      if (filter.kind === 'chosen') this.offers.set(name, new Load((company) => filter.load(company)));
    }
  }

  connect({ company }: Place) {
    this.company = company;
    return [...this.offers.values(), this.features].map((load) => load.end);
  }

  ask(): void {
    const { company } = this;
    if (!company) return;
    const isKept = company === this.askedFor;
    this.askedFor = company;
    for (const load of [this.features, ...this.offers.values()]) void (isKept && load.value ? load.again() : load.run(company));
  }

  filterOf = (name: string): TimeFilter => this.filters.table[name]!;
  offerOf = (name: string): Offer | undefined => this.offers.get(name);

  /** Those that the company has, and that have something to choose. */
  get shown(): readonly string[] {
    return this.names.filter((name) => {
      const { feature } = this.filterOf(name);
      const offer = this.offers.get(name);
      return (!feature || this.features.value?.has(feature)) && !(offer?.state === 'loaded' && offer.value?.length === 0);
    });
  }

  /** How many of them narrow something now. One that is not shown does, too. */
  get count(): number {
    return this.names.filter((name) => this.filters.set.includes(name)).length;
  }
}
