import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { PaginationService } from '@vandrel/framework/paging';
import { partition } from 'es-toolkit';
import { reaction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import { everybodyFilter, isForVendors, type PayeeFilter } from '../../model/payee-filter';
import {
  type DisplayOptionId,
  displayOptions,
  searchMatcher,
  WorkerChecksItemHelper,
} from '../../model/payee-order';
import type { PayrollPayee } from '../../model/payroll-payee';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';

const { ALL_EMPLOYEES, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;
const usualPageSize = 40;
export const pageSizes = [20, usualPageSize, 60, 100];

/** The payees who match the filter and the search, in the user's order, divided into pages. */
export class PayeePages {
  private readonly entry = inject(PayEntryStateManager);
  private readonly order = inject(WorkerChecksItemHelper);
  readonly paging = new PaginationService<PayrollPayee>(usualPageSize, {
    onPageChange: (page, previous) => {
      this.direction = page < previous ? -1 : 1;
    },
  });
  searchValue = '';
  activeFilter: PayeeFilter = everybodyFilter;
  /** True once the filter has been applied. */
  isOpen = false;
  sortOrder: DisplayOptionId = displayOptions.LASTFIRSTMIDDLE.id;
  /** The direction in which the user last changed the page. */
  direction: 1 | -1 = 1;
  /**
   * The keys of the payees who matched the filter when it was chosen. They are kept until the next
   * choice. Otherwise a filter for unpaid payees would lose those who were just paid, and changing
   * the page would skip others.
   */
  private matchingIds: ReadonlySet<string> | undefined = undefined;
  private sortedPayees: readonly PayrollPayee[] = [];
  /** Payees who were added while the payroll is open. They are at the top of every page. */
  private addedPayees: readonly PayrollPayee[] = [];

  constructor(
    /** True if vendors are shown only with the filter for vendors. */
    readonly hasVendorsApart = false,
  ) {
    observed(this);
  }

  /**
   * Sorts the payees when the order or the list changes. The effect of a reaction doesn't observe
   * the payees. Otherwise paying one of them would sort thousands again.
   */
  connect(sortOrder: DisplayOptionId, filter: PayeeFilter) {
    this.sortOrder = sortOrder;
    this.activeFilter = filter;
    return reaction(() => this.entry.workers, this.sort, { fireImmediately: true });
  }

  get shownPayees(): readonly PayrollPayee[] {
    return [...this.foundAddedPayees, ...this.paging.items];
  }
  get foundPayees(): readonly PayrollPayee[] {
    return [...this.foundAddedPayees, ...this.paging.collection];
  }
  get allPayees(): readonly PayrollPayee[] {
    return [...this.addedPayees, ...this.sortedPayees];
  }
  /** The payees of the page that the user will probably open next. */
  get nextPagePayees(): readonly PayrollPayee[] {
    const { page, pageSize, collection } = this.paging;
    const nextPage = page + this.direction;
    if (nextPage < 1) return [];
    const first = (nextPage - 1) * pageSize;
    return collection.slice(first, first + pageSize);
  }
  get isFiltered(): boolean {
    return this.searchValue !== '' || this.activeFilter.type !== ALL_EMPLOYEES;
  }

  search(searchValue: string) {
    this.searchValue = searchValue;
    this.applyFilterAndSearch(1);
  }
  /**
   * Applies a filter. `matchingIds` has the keys of the matching payees, if the filter has criteria. The
   * search is cleared.
   */
  filter(filter: PayeeFilter, matchingIds?: readonly string[]) {
    this.activeFilter = filter;
    this.searchValue = '';
    this.matchingIds = matchingIds && new Set(matchingIds);
    this.isOpen = true;
    this.applyFilterAndSearch(1);
  }
  setFilteredIds(chosen: readonly string[]) {
    this.matchingIds = new Set(chosen);
    this.applyFilterAndSearch();
  }
  showEverybody() {
    this.filter(everybodyFilter);
  }
  /** Changes the page size, and keeps the first payee of the page visible. */
  resize(pageSize: number) {
    const { paging } = this;
    const first = (paging.page - 1) * paging.pageSize;
    paging.pageSize = pageSize;
    paging.setCollection(paging.collection, 1 + Math.floor(first / pageSize));
  }
  reorder(sortOrder: DisplayOptionId) {
    this.sortOrder = sortOrder;
    this.sort();
    this.applyFilterAndSearch(1);
  }
  /**
   * Opens the page with this payee. Returns false if they don't match. Added payees are on every
   * page.
   */
  turnTo(payee: PayrollPayee): boolean {
    const index = this.paging.collection.indexOf(payee);
    if (index < 0) return this.foundAddedPayees.includes(payee);
    this.paging.turnTo(1 + Math.floor(index / this.paging.pageSize));
    return true;
  }

  private get foundAddedPayees() {
    if (!this.isOpen) return [];
    const added = this.addedPayees.filter(this.belongsHere);
    return this.searchValue ? added.filter(searchMatcher(this.searchValue)) : added;
  }
  private applyFilterAndSearch(page = this.paging.page) {
    if (!this.isOpen) return;
    const isFound = searchMatcher(this.searchValue);
    const found = this.isFiltered
      ? this.sortedPayees.filter((payee) => this.matchesFilter(payee) && isFound(payee))
      : this.sortedPayees;
    this.paging.setCollection(this.hasVendorsApart ? found.filter(this.belongsHere) : found, page);
  }
  private matchesFilter({ id, workerPayType }: PayrollPayee): boolean {
    const { type, internalType } = this.activeFilter;
    if (internalType === ADVANCED_FILTER_TYPES.QUICK)
      return type === ALL_EMPLOYEES || workerPayType === type;
    return this.matchingIds?.has(id) ?? false;
  }
  private belongsHere({ isVendor }: PayrollPayee): boolean {
    return !this.hasVendorsApart || isVendor === isForVendors(this.activeFilter);
  }
  private sort() {
    const byPreference = this.order.getDisplayItemsComparator(this.sortOrder);
    const byName = this.order.getDisplayItemsComparator();
    const { NEWLY_ADDED_PAYEE: added, ...groups } = this.entry.workers;
    const [vendors, people] = partition(Object.values(groups).flat(), (payee) => payee.isVendor);
    // The search is cleared, so that the added payee is visible.
    if (added.length > this.addedPayees.length) this.searchValue = '';
    this.addedPayees = added.toSorted(byName);
    this.sortedPayees = [...people.toSorted(byPreference), ...vendors.toSorted(byName)];
    this.applyFilterAndSearch();
  }
}
