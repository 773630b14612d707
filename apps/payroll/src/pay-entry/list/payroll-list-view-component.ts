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
import { displayOptionsOf, PayrollPreferencesService } from '../../state/payroll-preferences-service';
import { type PayrollPreferences, PayrollState } from '../../state/payroll-state';
import { isImportedArrangementUsed } from '../imported-arrangement';
import { type LayoutRow, PayrollEntryViewComponentMixin } from '../payroll-entry-view-component-mixin';
import { type ListAction, ListUsageTracker } from './list-usage-tracker';
import { PayeePages } from './payee-pages';

const { GRID_LAYOUT_LIST, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;
const isByCriteria = ({ internalType }: PayeeFilter) => internalType !== ADVANCED_FILTER_TYPES.QUICK;

/** The layout that shows payees a page at a time. Whatever takes them off the screen asks first about their unsaved pay. */
export class PayrollListViewComponent extends PayrollEntryViewComponentMixin {
  readonly gridLayout: string = GRID_LAYOUT_LIST;
  protected override readonly source = 'vandrel.app.payroll.payrollEntry.components.payrollListView.PayrollListViewComponent';
  readonly pages = new PayeePages();
  /** Whom the payroll is opened with. Until that is known, nobody is shown: else everybody's first page would load for nothing. */
  readonly opening = new Load((filter: PayeeFilter) => this.apply(filter));
  /** Others are on their way to the screen: whoever is on it has been given up. */
  isChanging = false;
  private running: Promise<boolean> | undefined;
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
    const shown = () => ({ shown: this.pages.shown, next: this.payeesAhead });
    return [
      this.opening.start(filter),
      ...super.connect(),
      stopPages,
      reaction(shown, ({ shown, next }) => this.checksInSight.show(shown, next), { fireImmediately: true }),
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
    return this.pages.shown.map((item) => ({ key: item.id, payee: item }));
  }
  get shownPayees() {
    return this.pages.shown;
  }
  get foundPayees() {
    return this.pages.found;
  }
  get everybody() {
    return this.pages.everybody;
  }
  get isNarrowed() {
    return this.pages.isNarrowed;
  }
  /** Whose checks are loaded before anybody has asked for their page. */
  protected get payeesAhead(): readonly PayrollPayee[] {
    return this.pages.nextPagePayees;
  }
  /** All checks of a page are loaded, and those of the next one, however far somebody has scrolled. */
  onPayeesDrawn() {}

  /** On another page or, if the search or the filter has not found them, among all. */
  protected bringIntoView(item: PayrollPayee): Promise<boolean> {
    return this.change('PAGINATE', async () => {
      if (this.pages.turnTo(item)) return;
      this.pages.search('');
      if (!this.pages.turnTo(item)) this.pages.showEverybody();
      this.pages.turnTo(item);
    });
  }

  async showAll(): Promise<void> {
    const isDone = await this.change('FILTER', async () => this.pages.showEverybody());
    if (isDone) this.choseFilter(everybodyFilter);
  }
  async goToPage(page: number): Promise<void> {
    const { paging } = this.pages;
    const former = paging.page;
    const isDone = await this.change('PAGINATE', async () => paging.turnTo(page));
    if (isDone && paging.page !== former) this.usageTracker.trackPageTurn(paging.page > former ? 'NEXT' : 'PREVIOUS');
  }
  /** Resolves with false when the user stays: then the control goes back. */
  async onSearch(searchValue: string): Promise<boolean> {
    const isDone = await this.change('SEARCH', async () => this.pages.search(searchValue));
    if (isDone && searchValue) this.usageTracker.trackSearch();
    return isDone;
  }
  async onPageSizeChange(pageSize: number): Promise<void> {
    if (!(await this.change('PAGE_SIZE_CHANGE', async () => this.pages.resize(pageSize)))) return;
    this.keep({ page_size: pageSize });
    this.usageTracker.trackPageSize();
  }
  async onFilterChange(filter: PayeeFilter): Promise<void> {
    const choose = async () => {
      await reconcileTimePreference();
      await this.apply(filter);
    };
    if (await this.change('FILTER', () => this.wait(choose))) this.choseFilter(filter);
  }
  /** Once many have been paid, others may meet its criteria. */
  private async filterAgain(): Promise<void> {
    const { activeFilter } = this.pages;
    const choose = async () => this.pages.setFilteredIds(await this.filters.payeesOf(activeFilter));
    if (isByCriteria(activeFilter)) await this.change('FILTER', () => this.wait(choose));
  }
  private choseFilter(filter: PayeeFilter) {
    this.endImported({ overrideFilterId: undefined, overrideFilterName: undefined });
    this.keep({ filter });
  }
  /** The one that shows everybody. Without one, each payee gets the earnings of their group. */
  get listLayout() {
    return this.layouts.getLayout(this.layouts.listSelectedLayout);
  }
  openEarningsLayouts(): Promise<void> {
    return this.drawers.openEarningsLayoutsDrawer({ onChoose: (layoutId) => void this.setSelectedLayout(layoutId) });
  }
  async setSelectedLayout(layoutId: string): Promise<void> {
    this.usageTracker.trackLayoutChoice(this.layouts.getLayout(layoutId)?.name);
    if (!(await this.change('FILTER', () => this.wait(reconcileTimePreference)))) return;
    this.endImported({ overrideLayoutId: undefined });
    this.layouts.setSelectedLayout(layoutId);
    PayrollState.EVENTS.LAYOUT_CHANGED.onNext(undefined);
    this.keep({ list_layout: layoutId });
  }
  private readonly onSortOrderChange = async (sortOrder = this.sortPreference): Promise<void> => {
    const { pages } = this;
    if (sortOrder === pages.sortOrder) return;
    if (!(await this.change('FILTER', async () => pages.reorder(sortOrder)))) this.keep({ sort_order: pages.sortOrder });
  };

  /** An import has made a filter or a layout for this payroll, which shows in place of the user's own. */
  get _showCustomLayoutFilterHeadsUp(): boolean {
    const { overrideFilterId, overrideLayoutId } = this.payrollState;
    return (overrideFilterId !== undefined || overrideLayoutId !== undefined) && isImportedArrangementUsed();
  }
  private get importedFilter(): PayeeFilter | undefined {
    const { overrideFilterId } = this.payrollState;
    return isImportedArrangementUsed() ? this.filters.saved.find(({ id }) => id === overrideFilterId) : undefined;
  }
  private endImported(none: { [K in 'overrideFilterId' | 'overrideFilterName' | 'overrideLayoutId']?: undefined }) {
    runInAction(() => Object.assign(this.payrollState, none));
  }

  /**
   * One at a time: a second click turns no second page, and another choice comes next, unless the user has stayed. Resolves with
   * false when they stay, or when the service fails, which is told.
   */
  protected async change(action: ListAction, work: () => Promise<void>): Promise<boolean> {
    // Whoever is still on their way would come after those that are chosen now.
    await this.opening.settled();
    while (this.running) if (action === 'PAGINATE' || !(await this.running)) return false;
    this.running = this.settleAnd(action, work);
    const isDone = await this.running;
    this.running = undefined;
    return isDone;
  }
  /** What the user gives up stays until the others are there. */
  private async settleAnd(action: ListAction, work: () => Promise<void>): Promise<boolean> {
    try {
      await this.checkUtility.navigateCheck(() => {
        this.usageTracker.start(action);
        return work();
      });
      // Another company may be open by now.
      if (this.hasEnded) return false;
      // Given up, if it is still there.
      this.checksInSight.typedAhead.clear();
      this.usageTracker.trackUntilShown(action);
      // What went wrong before was about whoever was here.
      inject(ServerMessageService).getRegisteredClearMessagesHandler(this.M3_HANDLER_ID)?.();
      if (this.selectedPayee && !this.shownPayees.includes(this.selectedPayee)) this.closeEditor();
      return true;
    } catch (reason) {
      if (!isQuiet(reason)) inject(ServerMessageService).showFailure(this.M3_HANDLER_ID, reason);
      return false;
    }
  }
  /** Nobody types meanwhile into what goes. */
  private async wait(work: () => Promise<void>): Promise<void> {
    this.isChanging = true;
    try {
      await work();
    } finally {
      this.isChanging = false;
    }
  }

  private async apply(filter: PayeeFilter): Promise<PayeeFilter> {
    const chosen = isByCriteria(filter) ? await this.filters.payeesOf(filter) : undefined;
    this.pages.filter(filter, chosen);
    return filter;
  }

  private get sortPreference() {
    return displayOptionsOf(this.payrollState.payrollPreferences).sortOrder;
  }
  /** For the next visit. The choice holds for this one, even if it cannot be kept. */
  private keep(changes: PayrollPreferences) {
    if (this.hasEnded) return;
    this.preferences.setPayrollPreferences(this.payrollState.key.clientId, changes).catch(Tracker.errors.log);
  }
}
