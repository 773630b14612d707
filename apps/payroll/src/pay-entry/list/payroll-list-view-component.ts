import { isQuiet } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { Tracker } from '@vandrel/framework/tracking';
import { computed, makeObservable, observable, reaction, runInAction } from 'mobx';
import { PayeeFilterService } from '../../arrange/payee-filter-service';
import { reconcileTimePreference } from '../../arrange/time-preference';
import { PayrollApplicationConstants } from '../../constants';
import { everybodyFilter, type PayeeFilter } from '../../model/payee-filter';
import type { PayrollPayee } from '../../model/payroll-payee';
import {
  displayOptionsOf,
  PayrollPreferencesService,
} from '../../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../../state/payroll-state';
import { isImportedArrangementUsed } from '../imported-arrangement';
import {
  type LayoutRow,
  PayrollEntryViewComponentMixin,
} from '../payroll-entry-view-component-mixin';
import { type ListAction, ListUsageTracker } from './list-usage-tracker';
import { PayeePages } from './payee-pages';

const { GRID_LAYOUT_LIST, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;
const isByCriteria = ({ internalType }: PayeeFilter) =>
  internalType !== ADVANCED_FILTER_TYPES.QUICK;

/**
 * The layout that shows payees in pages. Before payees are removed from the screen, the user is
 * asked about unsaved pay.
 */
export class PayrollListViewComponent extends PayrollEntryViewComponentMixin {
  readonly gridLayout: string = GRID_LAYOUT_LIST;
  protected override readonly source =
    'vandrel.app.payroll.payrollEntry.components.payrollListView.PayrollListViewComponent';
  readonly pages = new PayeePages();
  /**
   * Applies the initial filter. No payees are shown before that, to avoid loading the first page of
   * all payees in vain.
   */
  readonly opening = new Load((filter: PayeeFilter) => this.applyFilter(filter));
  /** True while other payees are being loaded. The displayed ones are no longer editable. */
  isChanging = false;
  private runningChange: Promise<boolean> | undefined;
  private hasEnded = false;
  readonly usageTracker = new ListUsageTracker(this);
  private readonly filters = inject(PayeeFilterService);
  private readonly preferences = inject(PayrollPreferencesService);

  constructor() {
    super();
    makeObservable(this, { isChanging: observable, rows: computed });
  }

  override connect(): (() => void)[] {
    const { page_size } = this.payrollState.payrollPreferences;
    if (page_size) this.pages.resize(page_size);
    const filter = this.importedFilter ?? this.filters.defaultPreference;
    const stopPages = this.pages.connect(this.sortPreference, filter);
    const shown = () => ({ shown: this.pages.shownPayees, next: this.payeesAhead });
    return [
      this.opening.start(filter),
      ...super.connect(),
      stopPages,
      reaction(shown, ({ shown, next }) => this.checksInSight.show(shown, next), {
        fireImmediately: true,
      }),
      reaction(() => this.sortPreference, this.onSortOrderChange),
      this.drawers.onDrawerClosed(this.drawers.FILTERS_DRAWER_ID, ({ payload }) => {
        const { filter } = payload.outgoingDrawerContext ?? {};
        if (filter) void this.onFilterChange(filter);
      }),
      this.drawers.onDrawerClosed(this.drawers.PAYALL_DRAWER_ID, ({ payload }) => {
        if (payload.outgoingDrawerContext?.success) void this.filterAgain();
      }),
      this.usageTracker.end,
      () => {
        this.hasEnded = true;
      },
    ];
  }

  get rows(): readonly LayoutRow[] {
    return this.pages.shownPayees.map((payee) => ({ key: payee.id, payee }));
  }
  get shownPayees() {
    return this.pages.shownPayees;
  }
  get foundPayees() {
    return this.pages.foundPayees;
  }
  get allPayees() {
    return this.pages.allPayees;
  }
  get isFiltered() {
    return this.pages.isFiltered;
  }
  /** The payees whose checks are loaded in advance. */
  protected get payeesAhead(): readonly PayrollPayee[] {
    return this.pages.nextPagePayees;
  }
  /** Does nothing, because the checks of this page and the next are loaded in any case. */
  onPayeesDrawn() {}

  /**
   * Opens the page with this payee. If they don't match, it clears the search, and then the filter.
   */
  protected bringIntoView(payee: PayrollPayee): Promise<boolean> {
    return this.change('PAGINATE', async () => {
      if (this.pages.turnTo(payee)) return;
      this.pages.search('');
      if (!this.pages.turnTo(payee)) this.pages.showEverybody();
      this.pages.turnTo(payee);
    });
  }

  async showAll(): Promise<void> {
    const isDone = await this.change('FILTER', async () => this.pages.showEverybody());
    if (isDone) this.rememberFilter(everybodyFilter);
  }
  async goToPage(page: number): Promise<void> {
    const { paging } = this.pages;
    const former = paging.page;
    const isDone = await this.change('PAGINATE', async () => paging.turnTo(page));
    if (isDone && paging.page !== former)
      this.usageTracker.trackPageTurn(paging.page > former ? 'NEXT' : 'PREVIOUS');
  }
  /**
   * Applies a search. Resolves with false if the user chose to stay. The search field is then
   * reset.
   */
  async onSearch(searchValue: string): Promise<boolean> {
    const isDone = await this.change('SEARCH', async () => this.pages.search(searchValue));
    if (isDone && searchValue) this.usageTracker.trackSearch();
    return isDone;
  }
  async onPageSizeChange(pageSize: number): Promise<void> {
    const isDone = await this.change('PAGE_SIZE_CHANGE', async () => this.pages.resize(pageSize));
    if (!isDone) return;
    this.savePreferences({ page_size: pageSize });
    this.usageTracker.trackPageSize();
  }
  async onFilterChange(filter: PayeeFilter): Promise<void> {
    const applyFilter = async () => {
      await reconcileTimePreference();
      await this.applyFilter(filter);
    };
    const isDone = await this.change('FILTER', () => this.blockEntriesDuring(applyFilter));
    if (isDone) this.rememberFilter(filter);
  }
  /** Loads the payees who match the filter again, for example after many were paid. */
  private async filterAgain(): Promise<void> {
    const { activeFilter } = this.pages;
    if (!isByCriteria(activeFilter)) return;
    const findPayees = async () => {
      const ids = await this.filters.loadMatchingPayeeIds(activeFilter);
      this.pages.setFilteredIds(ids);
    };
    await this.change('FILTER', () => this.blockEntriesDuring(findPayees));
  }
  private rememberFilter(filter: PayeeFilter) {
    this.dropImportedArrangement({ overrideFilterId: undefined, overrideFilterName: undefined });
    this.savePreferences({ filter });
  }
  /**
   * The earnings layout for all payees. Undefined if each payee has the earnings of their group.
   */
  get listLayout() {
    return this.layouts.getLayout(this.layouts.listSelectedLayout);
  }
  openEarningsLayouts(): Promise<void> {
    return this.drawers.openEarningsLayoutsDrawer({
      onChoose: (layoutId) => void this.setSelectedLayout(layoutId),
    });
  }
  async setSelectedLayout(layoutId: string): Promise<void> {
    this.usageTracker.trackLayoutChoice(this.layouts.getLayout(layoutId)?.name);
    const isDone = await this.change('FILTER', () =>
      this.blockEntriesDuring(reconcileTimePreference),
    );
    if (!isDone) return;
    this.dropImportedArrangement({ overrideLayoutId: undefined });
    this.layouts.setSelectedLayout(layoutId);
    PayrollState.EVENTS.LAYOUT_CHANGED.onNext(undefined);
    this.savePreferences({ list_layout: layoutId });
  }
  private readonly onSortOrderChange = async (sortOrder = this.sortPreference): Promise<void> => {
    const { pages } = this;
    if (sortOrder === pages.sortOrder) return;
    const isDone = await this.change('FILTER', async () => pages.reorder(sortOrder));
    if (!isDone) this.savePreferences({ sort_order: pages.sortOrder });
  };

  /**
   * True if an import has created a filter or layout for this payroll that replaces the user's own.
   */
  get _showCustomLayoutFilterHeadsUp(): boolean {
    const { overrideFilterId, overrideLayoutId } = this.payrollState;
    return (
      (overrideFilterId !== undefined || overrideLayoutId !== undefined) &&
      isImportedArrangementUsed()
    );
  }
  private get importedFilter(): PayeeFilter | undefined {
    const { overrideFilterId } = this.payrollState;
    return isImportedArrangementUsed()
      ? this.filters.savedFilters.find(({ id }) => id === overrideFilterId)
      : undefined;
  }
  private dropImportedArrangement(
    none: { [K in 'overrideFilterId' | 'overrideFilterName' | 'overrideLayoutId']?: undefined },
  ) {
    runInAction(() => Object.assign(this.payrollState, none));
  }

  /**
   * Runs one change at a time. A double click changes the page only once, and another action waits
   * for its turn unless the user chose to stay. Resolves with false if the user stays, or if the
   * service fails, which is shown.
   */
  protected async change(action: ListAction, work: () => Promise<void>): Promise<boolean> {
    // Waits for the initial filter. Otherwise its payees would replace those that are chosen now.
    await this.opening.settled();
    while (this.runningChange) {
      if (action === 'PAGINATE') return false;
      const hasChanged = await this.runningChange;
      if (!hasChanged) return false;
    }
    this.runningChange = this.settleUnsavedPayAndRun(action, work);
    const isDone = await this.runningChange;
    this.runningChange = undefined;
    return isDone;
  }
  /**
   * Asks about unsaved pay, and then makes the change. Discarded entries stay visible until the new
   * payees are loaded.
   */
  private async settleUnsavedPayAndRun(
    action: ListAction,
    work: () => Promise<void>,
  ): Promise<boolean> {
    try {
      await this.checkUtility.navigateCheck(() => {
        this.usageTracker.start(action);
        return work();
      });
      // The user may have opened another company meanwhile.
      if (this.hasEnded) return false;
      // The user has discarded text for checks that weren't loaded yet.
      this.checksInSight.typedAhead.clear();
      this.usageTracker.trackUntilShown(action);
      // The old messages were about the previous payees.
      inject(ServerMessageService).getRegisteredClearMessagesHandler(this.M3_HANDLER_ID)?.();
      if (this.selectedPayee && !this.shownPayees.includes(this.selectedPayee)) this.closeEditor();
      return true;
    } catch (reason) {
      if (!isQuiet(reason)) inject(ServerMessageService).showFailure(this.M3_HANDLER_ID, reason);
      return false;
    }
  }
  /** Blocks entries while the payees are being replaced. */
  private async blockEntriesDuring(work: () => Promise<void>): Promise<void> {
    this.isChanging = true;
    try {
      await work();
    } finally {
      this.isChanging = false;
    }
  }

  private async applyFilter(filter: PayeeFilter): Promise<PayeeFilter> {
    const chosen = isByCriteria(filter)
      ? await this.filters.loadMatchingPayeeIds(filter)
      : undefined;
    this.pages.filter(filter, chosen);
    return filter;
  }

  private get sortPreference() {
    return displayOptionsOf(this.payrollState.payrollPreferences).sortOrder;
  }
  /**
   * Saves a preference for the next visit. If that fails, it still applies until the page is
   * closed.
   */
  private savePreferences(changes: PayrollPreferences) {
    if (this.hasEnded) return;
    this.preferences
      .setPayrollPreferences(this.payrollState.key.clientId, changes)
      .catch(Tracker.errors.log);
  }
}
