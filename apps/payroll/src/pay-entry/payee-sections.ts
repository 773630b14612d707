import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { searchMatcher, WorkerChecksItemHelper } from '../model/payee-order';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayEntryStateManager, type Section, sections } from '../state/pay-entry-state-manager';
import { displayOptionsOf } from '../state/payroll-preferences-service';
import type { LayoutRow } from './payroll-entry-view-component-mixin';

type Workers = Readonly<Record<Section, readonly PayrollPayee[]>>;
const nobody = Object.fromEntries(sections.map((section) => [section, []])) as unknown as Workers;
const inOrder = (workers: Workers) => sections.flatMap((section) => workers[section]);

/** The payees by section, in the user's order. A search filters them. */
export class PayeeSections {
  private readonly entry = inject(PayEntryStateManager);
  private readonly order = inject(WorkerChecksItemHelper);
  /** The payees who match the search, or all payees without a search. */
  workers = nobody;
  searchText = '';
  reverseSort = false;
  private sortedWorkers = nobody;

  constructor() {
    observed(this);
  }

  /**
   * Sorts the payees when the order or the list changes. The effect of a reaction doesn't observe
   * the payees. Otherwise paying one of them would sort thousands again.
   */
  connect() {
    return [
      reaction(() => this.sortPreference, this.resetSortReverseFlags),
      reaction(() => [this.entry.workers, this.sortPreference, this.reverseSort], this.sort, {
        fireImmediately: true,
      }),
    ];
  }

  get isSearchActive(): boolean {
    return this.searchText !== '';
  }
  get rows(): readonly LayoutRow[] {
    return sections.flatMap((section) => {
      const payees = this.workers[section];
      if (payees.length === 0) return [];
      const heading = { key: section, section, payees };
      return [heading, ...payees.map((payee) => ({ key: payee.id, section, payee }))];
    });
  }
  /** All displayed payees, from top to bottom. */
  get payees(): readonly PayrollPayee[] {
    return inOrder(this.workers);
  }
  get allPayees(): readonly PayrollPayee[] {
    return inOrder(this.sortedWorkers);
  }

  filterWorkers(searchText: string) {
    this.searchText = searchText;
    const isFound = searchMatcher(searchText);
    this.workers = this.isSearchActive
      ? mapValues(this.sortedWorkers, (payees) => payees.filter(isFound))
      : this.sortedWorkers;
  }

  reverse() {
    this.reverseSort = !this.reverseSort;
  }

  private get sortPreference() {
    return displayOptionsOf(this.entry.payrollState.payrollPreferences).sortOrder;
  }
  private resetSortReverseFlags() {
    this.reverseSort = false;
  }
  private sort() {
    const byPreference = this.order.getDisplayItemsComparator(this.sortPreference);
    const byName = this.order.getDisplayItemsComparator();
    this.sortedWorkers = mapValues(this.entry.workers, (items, section) => {
      const sorted = items.toSorted(section === 'VENDOR' ? byName : byPreference);
      return this.reverseSort ? sorted.reverse() : sorted;
    });
    this.filterWorkers(this.searchText);
  }
}
