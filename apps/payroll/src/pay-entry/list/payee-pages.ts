import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { PaginationService } from '@vandrel/framework/paging';
import { partition } from 'es-toolkit';
import { reaction } from 'mobx';
import { PayrollApplicationConstants } from '../../constants';
import { everybodyFilter, isForVendors, type PayeeFilter } from '../../model/payee-filter';
import { type DisplayOptionId, displayOptions, searchMatcher, WorkerChecksItemHelper } from '../../model/payee-order';
import type { PayrollPayee } from '../../model/payroll-payee';
import { PayEntryStateManager } from '../../state/pay-entry-state-manager';

const { ALL_EMPLOYEES, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;
const usualPageSize = 40;
export const pageSizes = [20, usualPageSize, 60, 100];

/** Everybody in the user's order, as far as a filter and a search let them through, a page at a time. */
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
  /** It is known whom the filter shows. */
  isOpen = false;
  sortOrder: DisplayOptionId = displayOptions.LASTFIRSTMIDDLE.id;
  /** The way that somebody goes through the pages. */
  direction: 1 | -1 = 1;
  /**
   * The keys of those who met the filter's criteria when it was chosen. They stay until somebody chooses again: applied anew at
   * each page, a filter for the unpaid would lose those who were just paid, and with them skip as many who were not.
   */
  private chosen: ReadonlySet<string> | undefined = undefined;
  private sorted: readonly PayrollPayee[] = [];
  /** Whoever was added while the payroll is open stands at the top of each page. */
  private added: readonly PayrollPayee[] = [];

  constructor(
    /** Only the filter for vendors shows them. */
    readonly hasVendorsApart = false,
  ) {
    observed(this);
  }

  /** Sorting runs in a reaction's effect, which does not observe the payees: paying one must not sort thousands anew. */
  connect(sortOrder: DisplayOptionId, filter: PayeeFilter) {
    this.sortOrder = sortOrder;
    this.activeFilter = filter;
    return reaction(() => this.entry.workers, this.sort, { fireImmediately: true });
  }

  get shown(): readonly PayrollPayee[] {
    return [...this.addedAndFound, ...this.paging.items];
  }
  get found(): readonly PayrollPayee[] {
    return [...this.addedAndFound, ...this.paging.collection];
  }
  get everybody(): readonly PayrollPayee[] {
    return [...this.added, ...this.sorted];
  }
  /** The page that somebody is likely to turn to. */
  get nextPagePayees(): readonly PayrollPayee[] {
    const { page, pageSize, collection } = this.paging;
    const at = page - 1 + this.direction;
    return at < 0 ? [] : collection.slice(at * pageSize, (at + 1) * pageSize);
  }
  get isNarrowed(): boolean {
    return this.searchValue !== '' || this.activeFilter.type !== ALL_EMPLOYEES;
  }

  search(searchValue: string) {
    this.searchValue = searchValue;
    this.narrow(1);
  }
  /** `chosen`: the keys of those who meet its criteria, if it has any. A search was among those of the filter before, and ends. */
  filter(filter: PayeeFilter, chosen?: readonly string[]) {
    this.activeFilter = filter;
    this.searchValue = '';
    this.chosen = chosen && new Set(chosen);
    this.isOpen = true;
    this.narrow(1);
  }
  /** Others meet the criteria by now. */
  setFilteredIds(chosen: readonly string[]) {
    this.chosen = new Set(chosen);
    this.narrow();
  }
  showEverybody() {
    this.filter(everybodyFilter);
  }
  /** The first payee of the page stays on the screen. */
  resize(pageSize: number) {
    const { paging } = this;
    const first = (paging.page - 1) * paging.pageSize;
    paging.pageSize = pageSize;
    paging.setCollection(paging.collection, 1 + Math.floor(first / pageSize));
  }
  reorder(sortOrder: DisplayOptionId) {
    this.sortOrder = sortOrder;
    this.sort();
    this.narrow(1);
  }
  /** To the page with this payee, if they were found. Whoever was added is on each. */
  turnTo(item: PayrollPayee): boolean {
    const at = this.paging.collection.indexOf(item);
    if (at >= 0) this.paging.turnTo(1 + Math.floor(at / this.paging.pageSize));
    return at >= 0 || this.addedAndFound.includes(item);
  }

  private get addedAndFound() {
    if (!this.isOpen) return [];
    const added = this.added.filter(this.belongsHere);
    return this.searchValue ? added.filter(searchMatcher(this.searchValue)) : added;
  }
  private narrow(page = this.paging.page) {
    const { type, internalType } = this.activeFilter;
    const isOfGroup = (item: PayrollPayee) => type === ALL_EMPLOYEES || item.workerPayType === type;
    const isChosen = internalType === ADVANCED_FILTER_TYPES.QUICK ? isOfGroup : (item: PayrollPayee) => this.chosen?.has(item.id) ?? false;
    const isFound = searchMatcher(this.searchValue);
    if (!this.isOpen) return;
    const found = this.isNarrowed ? this.sorted.filter((item) => isChosen(item) && isFound(item)) : this.sorted;
    this.paging.setCollection(this.hasVendorsApart ? found.filter(this.belongsHere) : found, page);
  }
  private belongsHere({ isVendor }: PayrollPayee): boolean {
    return !this.hasVendorsApart || isVendor === isForVendors(this.activeFilter);
  }
  private sort() {
    const byPreference = this.order.getDisplayItemsComparator(this.sortOrder);
    const byName = this.order.getDisplayItemsComparator();
    const { NEWLY_ADDED_PAYEE: added, ...groups } = this.entry.workers;
    const [vendors, people] = partition(Object.values(groups).flat(), (item) => item.isVendor);
    // Whoever has just been added is to be seen.
    if (added.length > this.added.length) this.searchValue = '';
    this.added = added.toSorted(byName);
    this.sorted = [...people.toSorted(byPreference), ...vendors.toSorted(byName)];
    this.narrow();
  }
}
