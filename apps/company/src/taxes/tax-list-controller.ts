import { PLACES_CHANGED } from '@vandrel/company/places';
import { type StateTaxes, TAXES_CHANGED } from '@vandrel/company/taxes';
import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { sortBy } from 'es-toolkit';
import { loadNewStateLookup } from './new-states';
import { matchingStateTaxes, statesOf, taxesIn } from './state-taxes';
import type { StateTaxesDrawerContext } from './state-taxes-controller';
import type { TaxListAnalytics } from './tax-analytics';

/** A new location also adds the taxes of its state. */
const follows = [TAXES_CHANGED, PLACES_CHANGED];

export class TaxListController {
  search = '';
  isReversed = false;
  readonly load = new Load((company: ClientSelectionItem) => this.loadStates(company), { follows });
  readonly newStateLookup = new Load(loadNewStateLookup, { follows });

  constructor(
    private readonly reports: () => TaxListAnalytics,
    private readonly timing?: () => StateTaxesDrawerContext['timing'],
  ) {
    observed(this);
  }
  connect({ company }: Place) {
    return [company && this.load.start(company), this.newStateLookup.end];
  }

  get allStates(): readonly StateTaxes[] {
    const taxed = (this.load.value ?? []).filter(
      (one) => taxesIn(one, 'state').length + taxesIn(one, 'local').length > 0,
    );
    const sorted = sortBy(taxed, [({ stateGeoAreaType }) => stateGeoAreaType.name]);
    return this.isReversed ? sorted.reverse() : sorted;
  }
  get visibleStates(): readonly StateTaxes[] {
    return matchingStateTaxes(this.allStates, this.search);
  }

  searchFor(text: string): void {
    this.search = text;
  }
  reverseOrder(): void {
    this.isReversed = !this.isReversed;
  }

  /** Opens a state with all its taxes, even if a search hides some of them. */
  open(group: StateTaxes): void {
    this.reports().open(group, this.visibleStates.length);
    const { name } = group.stateGeoAreaType;
    const wholeGroup = this.allStates.find(
      ({ stateGeoAreaType }) => stateGeoAreaType.name === name,
    )!;
    const groupsWithStateTaxes = this.allStates.filter(({ state }) => state?.taxList?.length);
    openDrawer('vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationDrawer', {
      stateAndLocalTax: wholeGroup,
      allowDeleteAll: groupsWithStateTaxes.length > 1,
      timing: this.timing?.(),
    });
  }
  /**
   * Opens the drawer for a new location, because a company pays taxes in the states where it has
   * locations.
   */
  addState(): void {
    this.reports().addState(this.visibleStates.length);
    openDrawer('vandrel.app.company.drawers.locations.locationsDetailsDrawer', {});
  }

  private async loadStates(company: ClientSelectionItem) {
    this.reports().load();
    const states = await statesOf(company.caid);
    this.reports().loaded();
    return states;
  }
}
