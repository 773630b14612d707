import { today } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import type { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Query } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { pageFrame } from '@vandrel/framework/page-frame';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import { quon } from '@vandrel/quon/quon';
import type { TimeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import type { GrandTotals, SummaryEmployee } from '@vandrel/time/operations';
import {
  loadPeriodContaining,
  type PeriodSelection,
  type ShownPeriod,
} from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePreference, UserId } from '@vandrel/time/records';
import { isEqual, omit } from 'es-toolkit';
import { observable, reaction, when } from 'mobx';
import { type Alert, alertCountsLoad } from './alerts';
import { ApprovalLookup } from './approval-lookup';
import { BatchApproval } from './batch-approval';
import { DATE_RANGE_CHANGED } from './drawer-contexts';
import { takeChosenPeriod } from './hand-over';
import { type Insights, loadInsights } from './insights';
import { Layouts } from './layouts/layouts';
import { standardLayoutId } from './layouts/pay-categories';
import { Reminders } from './reminders';
import { toolsColumn } from './row-tools';
import type { SummaryRights } from './statuses';
import { summaryAnalytics } from './summary-analytics';
import { filterCorrection, type SummaryFilterValues } from './summary-filters';
import {
  type SummaryList,
  type SummaryListFilters,
  summaryList,
  summaryQueryOf,
} from './summary-list';
import { SummaryMeasurements } from './summary-measurements';
import { everybodyFilter, rangeOf, type SummaryQuery } from './summary-query';
import { shownSummaryOf, trackSummaryUse } from './summary-usage';

/** The storage keys for what the user has last chosen. */
const isApprovingKey = 'time.cards.approving';
const layoutKey = 'time.cards.layout';
const isFullScreenKey = 'time.cards.wholeWindow';

/** The largest number of employees in one request. More would take too long. */
const maxPageSize = 1000;

const noApprovalFilters = { own: [], manager: [] };

export type OpenDrawer = DrawerManager['openDrawer'];

export interface SummaryHost {
  /**
   * True for companies without the newer summary. They see approval counts, reminders, and alerts
   * above the list.
   */
  isClassic: boolean;
  company: ClientSelectionItem | undefined;
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  rights: SummaryRights;
  canSeeTimeOff: boolean;
  /** True if a row opens the newer time card screen, false for the classic one. */
  hasNewerCard: boolean;
  /** False if there is no time card screen. A row then opens the employee's page. */
  hasDetails: boolean;
  /** The kind of period that is shown first. */
  selection: PeriodSelection;
  /** The first period, if the host sets one. */
  period?: ShownPeriod;
  filters?: Partial<SummaryFilterValues>;
  /** Set if the host has its own drawers. */
  openDrawer?: OpenDrawer;
  classicToggle?: { text: string; testId: string; onClick(): void };
}

/**
 * Controls the summary of all time cards. The list is loaded first, and the totals and insights
 * follow.
 */
export class SummaryController {
  readonly layouts: Layouts;
  readonly list: SummaryList;
  readonly approver: Approver;
  readonly approval: BatchApproval;
  /** Selects all employees that match the filters, also those on other pages. */
  readonly tickingAll = new Action(() => this.tickAll());
  readonly insights: Load<Insights, [ShownPeriod]>;
  readonly totals: Load<GrandTotals, [SummaryQuery]>;
  readonly approvals: ApprovalLookup;
  readonly alerts: Load<Readonly<Record<Alert, number>>, [ShownPeriod]>;
  readonly reminders: Reminders;
  /** False if the service doesn't send the total number of employees. */
  readonly hasTotalCount = observable.box(false);
  private readonly measurements: SummaryMeasurements;
  private place: Place | undefined;
  /** The period of the loaded insights, and the query of the loaded totals. */
  private loadedInsightsPeriod: ShownPeriod | undefined;
  private loadedTotalsQuery: SummaryQuery | undefined;

  constructor(readonly host: SummaryHost) {
    const { account, access, rights, canSeeTimeOff, isClassic } = host;
    const measurements = new SummaryMeasurements(isClassic);
    this.measurements = measurements;
    this.layouts = new Layouts(account);
    this.alerts = alertCountsLoad(account);
    this.reminders = new Reminders(account);
    this.approvals = new ApprovalLookup((query) =>
      account.call(
        'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS',
        omit(query, ['IncludedEmployeesUserIds']),
      ),
    );
    this.insights = new Load((period) =>
      loadInsights({ account, measurements, canSeeTimeOff }, period),
    );
    this.totals = new Load((query) =>
      measurements.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS', query),
    );
    this.list = summaryList({
      load: (query) => this.readPage(query),
      start: async () => {
        const currentPeriod = () =>
          loadPeriodContaining(account, host.selection === 'Week' ? 'Week' : 'PayPeriod');
        const [period] = await Promise.all([
          host.period ?? currentPeriod(),
          this.layouts.load(keptScreenState(layoutKey, this.place!)),
        ]);
        return { period };
      },
      columnOptions: { ...host, isUnderWay: () => (this.period?.to ?? '') >= today() },
      isClassic,
      tools: toolsColumn(this),
      isApproving: () => this.approval.isOn,
    });
    this.approver = new Approver(account, access, (request) => {
      measurements.start('BATCH_APPROVE_TIMECARDSUMMARY');
      return measurements.call(account, 'ADMIN.TIMETRACK.TIMECARD.APPROVE', request);
    });
    this.approval = new BatchApproval({
      company: host.company?.displayName ?? '',
      list: this.list,
      rights,
      approver: this.approver,
      find: (ids, period) => this.readEmployees(ids, period),
      refresh: () => void this.refresh(),
    });
  }

  connect(place: Place) {
    const { list, layouts, approver, approval, insights, totals, alerts, measurements } = this;
    const { isClassic, filters, period } = this.host;
    this.place = place;
    if (isClassic) {
      pageFrame.fullScreen = keptScreenState(isFullScreenKey, place) ?? false;
      summaryAnalytics.open();
    }
    return [
      approver.connect(),
      ...(isClassic ? trackSummaryUse(list, () => approval.submitting.isRunning) : []),
      // This reaction has to run before the list reacts to the filters.
      reaction(
        () => list.filters.applied,
        (now, before) => {
          const change = filterCorrection(now, before);
          if (!change) return;
          list.filters.edit(change);
          list.filters.apply('time', 'attention');
        },
      ),
      list.connect(place),
      reaction(
        () => [layouts.currentId, layouts.edition],
        () => {
          keepScreenState(layoutKey, place, layouts.currentId);
          if (!list.isNew) void list.reload();
        },
        { equals: isEqual },
      ),
      // Insights and totals are loaded after the list, so that they don't delay it.
      reaction(
        () => list.state === 'loaded' && !list.isNew,
        (isLoaded) => {
          if (isLoaded)
            this.loadSums().catch(logAndSwallow('The time cards could not be summed up.'));
        },
      ),
      reaction(() => list.filters.applied.period, approval.clearResults),
      reaction(
        () => this.period,
        (shownPeriod) => {
          if (isClassic && shownPeriod) void alerts.clearAndLoad(shownPeriod);
        },
        { fireImmediately: true },
      ),
      // After a reload, the list keeps the filter for the approval, so the approval continues as
      // well.
      reaction(
        () => approval.isOn,
        (isOn) => keepScreenState(isApprovingKey, place, isOn),
      ),
      when(
        () => approver.canApprove && !list.isNew,
        () => {
          if (keptScreenState(isApprovingKey, place)) approval.resume();
        },
      ),
      // Runs before the first time cards are requested. The host's settings take priority over the
      // state that the user left.
      when(
        () => this.period !== undefined,
        () => {
          const chosenPeriod = takeChosenPeriod(place);
          list.filters.edit({
            ...filters,
            ...(period && { period }),
            ...(chosenPeriod && { period: chosenPeriod, ...noApprovalFilters }),
          });
          list.filters.apply();
        },
      ),
      alerts.end,
      // Also catches changes that were still being saved when the user came back from a time card.
      quon.bus.on(DATE_RANGE_CHANGED, this.refresh),
      approval.end,
      insights.end,
      totals.end,
      () => measurements.end(),
      () => {
        if (isClassic) pageFrame.fullScreen = false;
      },
    ].flat();
  }

  get period(): ShownPeriod | undefined {
    return this.list.filters.applied.period;
  }

  /** Changes the period and removes the approval filters, because they depend on the days. */
  readonly turnTo = (period: ShownPeriod): void => {
    const { filters } = this.list;
    filters.edit({ period, ...noApprovalFilters });
    filters.apply('period', 'own', 'manager');
  };

  readonly clearApprovalFilters = (): void => {
    const { filters } = this.list;
    filters.edit(noApprovalFilters);
    filters.apply('own', 'manager');
  };

  /**
   * Returns the query for the list, the totals and "select all". Undefined if no employee matches.
   */
  private queryWithApprovals({
    search,
    filters,
  }: Query<SummaryListFilters>): Promise<SummaryQuery | undefined> {
    return this.approvals.withApprovalFilter(summaryQueryOf({ search, filters }), filters);
  }

  /** Filters the list by the employees of an alert and removes all other filters. */
  readonly showAlert = (alert: Alert): void => {
    const { list, approval } = this;
    list.searchFor('');
    list.filters.clear();
    list.filters.edit({ attention: approval.isOn ? [alert, 'unapproved'] : [alert] });
    list.filters.apply();
  };

  private async tickAll(): Promise<void> {
    const { list } = this;
    const { search, filters } = list;
    const { applied } = filters;
    try {
      const query = await this.queryWithApprovals(list.query);
      const employees = query ? await this.readAll(query) : [];
      // If the period or the filters have changed meanwhile, nobody is selected.
      const isUnchanged = search === list.search && applied === filters.applied;
      if (isUnchanged) list.tick(employees.filter((one) => !list.isTicked(one)));
    } catch (error) {
      Tracker.errors.log(error);
      void toast('vandrel.app.time.cards.approval.allFailed');
    }
  }

  /** Loads everything again after a change in the list or on a time card. */
  readonly refresh = async (): Promise<void> => {
    const { list, approvals, alerts } = this;
    const { filters, query } = list;
    this.loadedTotalsQuery = undefined;
    this.loadedInsightsPeriod = undefined;
    approvals.forget();
    void alerts.reload();
    const isEverythingApproved = await approvals
      .hasNobodyLeft(summaryQueryOf(query), filters.applied)
      .catch(() => false);
    if (!isEverythingApproved) return list.reload();
    filters.edit({ manager: [] });
    filters.apply('manager');
  };

  readonly setFullScreen = (isFull: boolean): void => {
    pageFrame.fullScreen = isFull;
    keepScreenState(isFullScreenKey, this.place!, isFull);
  };

  readonly reload = async (): Promise<void> => {
    const { list } = this;
    await this.refresh();
    summaryAnalytics.refresh(list.state === 'loaded', shownSummaryOf(list));
  };

  /** Loads the totals and the insights, unless they are already there. */
  private async loadSums() {
    const { query } = this.list;
    const { period } = query.filters;
    if (!period) return;
    if (this.host.isClassic)
      this.approvals
        .read(summaryQueryOf(query))
        .catch(logAndSwallow('The approvals could not be counted.'));
    const totalsQuery = await this.queryWithApprovals(query);
    const hasTotals = isEqual(totalsQuery, this.loadedTotalsQuery);
    const hasInsights = isEqual(period, this.loadedInsightsPeriod);
    if (!hasTotals && totalsQuery) void this.totals.clearAndLoad(totalsQuery);
    if (!hasInsights) void this.insights.clearAndLoad(period);
    if (hasTotals && hasInsights) this.measurements.expectNoMoreCalls();
    this.loadedTotalsQuery = totalsQuery;
    this.loadedInsightsPeriod = period;
  }

  private async readPage(query: Query<SummaryListFilters>) {
    this.measurements.startFor(query);
    const { page, size, sort } = query;
    const summaryQuery = await this.queryWithApprovals(query);
    if (!summaryQuery) return { rows: [], total: 0, columns: undefined };
    const CustomLayoutID = this.layouts.currentId;
    const answer = await this.measurements.call(
      this.host.account,
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
        ...summaryQuery,
        ItemsPerPage: size,
        PageNumber: page,
        SortAscending: sort?.direction !== 'desc',
        CustomLayoutID,
      },
    );
    const {
      Employees: rows = [],
      TotalEmployees,
      CustomLayoutColumns = [],
      HasPayAdjustmentTypes: hasAdjustments,
    } = answer;
    // Without a total, a full page means that another one may follow.
    const isLastPage = rows.length < size;
    const knownCount = (page - 1) * size + rows.length;
    const total = TotalEmployees ?? (isLastPage ? knownCount : knownCount + 1);
    this.hasTotalCount.set(isLastPage || TotalEmployees !== undefined);
    // A layout that was deleted elsewhere has no columns, so the standard ones are shown.
    const isCustom = CustomLayoutID !== standardLayoutId && CustomLayoutColumns.length > 0;
    return { rows, total, columns: isCustom ? CustomLayoutColumns : undefined, hasAdjustments };
  }

  private readEmployees(
    ids: readonly UserId[],
    period: ShownPeriod,
  ): Promise<readonly SummaryEmployee[]> {
    const query = { ...everybodyFilter, ...rangeOf(period), IncludedEmployeesUserIds: ids };
    return this.read(query, { size: ids.length });
  }

  private async readAll(query: SummaryQuery): Promise<readonly SummaryEmployee[]> {
    const total = this.hasTotalCount.get() ? this.list.total : Number.POSITIVE_INFINITY;
    const size = Math.min(total, maxPageSize);
    const employees = new Map<UserId, SummaryEmployee>();
    for (let page = 1; ; page += 1) {
      const countBefore = employees.size;
      for (const one of await this.read(query, { size, page })) employees.set(one.UserID, one);
      const hasNews = employees.size > countBefore;
      if (!hasNews || employees.size >= total) return [...employees.values()];
    }
  }

  /** Loads one page, whatever page size the list has. */
  private async read(
    query: SummaryQuery,
    { size, page = 1 }: { size: number; page?: number },
  ): Promise<readonly SummaryEmployee[]> {
    const { Employees = [] } = await this.host.account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
        ...query,
        ItemsPerPage: size,
        PageNumber: page,
        SortAscending: true,
        CustomLayoutID: this.layouts.currentId,
      },
    );
    return Employees;
  }
}
