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

/** The storage key that tells whether the user is approving. */
const approving = 'time.cards.approving';
const shownLayout = 'time.cards.layout';
const inWholeWindow = 'time.cards.wholeWindow';

/** The largest number of employees in one request. More would take too long. */
const mostAtOnce = 1000;

const noApprovals = { own: [], manager: [] };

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
  readonly isCounted = observable.box(false);
  private readonly transactions: SummaryMeasurements;
  private place: Place | undefined;
  /** The period of the loaded insights, and the query of the loaded totals. */
  private insightsOf: ShownPeriod | undefined;
  private totalsOf: SummaryQuery | undefined;

  constructor(readonly host: SummaryHost) {
    const { account, access, rights, canSeeTimeOff, isClassic } = host;
    const measurements = new SummaryMeasurements(isClassic);
    this.transactions = measurements;
    this.layouts = new Layouts(account);
    this.alerts = alertCountsLoad(account);
    this.reminders = new Reminders(account);
    this.approvals = new ApprovalLookup((people) =>
      account.call(
        'ADMIN.TIMECARD.GET_TIMECARD_APPROVALS',
        omit(people, ['IncludedEmployeesUserIds']),
      ),
    );
    this.insights = new Load((period) =>
      loadInsights({ account, measurements, canSeeTimeOff }, period),
    );
    this.totals = new Load((people) =>
      measurements.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS', people),
    );
    this.list = summaryList({
      ask: (query) => this.ask(query),
      start: async () => {
        const present = () =>
          loadPeriodContaining(account, host.selection === 'Week' ? 'Week' : 'PayPeriod');
        const [period] = await Promise.all([
          host.period ?? present(),
          this.layouts.load(keptScreenState(shownLayout, this.place!)),
        ]);
        return { period };
      },
      reader: { ...host, isUnderWay: () => (this.period?.to ?? '') >= today() },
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
      find: (ids, period) => this.find(ids, period),
      refresh: () => void this.refresh(),
    });
  }

  connect(place: Place) {
    const { list, layouts, approver, approval, insights, totals, alerts, transactions } = this;
    const { isClassic, filters, period } = this.host;
    this.place = place;
    if (isClassic) {
      pageFrame.fullScreen = keptScreenState(inWholeWindow, place) ?? false;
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
          keepScreenState(shownLayout, place, layouts.currentId);
          if (!list.isNew) void list.again();
        },
        { equals: isEqual },
      ),
      // Insights and totals are loaded after the list, so that they don't delay it.
      reaction(
        () => list.state === 'loaded' && !list.isNew,
        (isThere) =>
          isThere &&
          void this.sumUp().catch(logAndSwallow('The time cards could not be summed up.')),
      ),
      reaction(() => list.filters.applied.period, approval.forget),
      reaction(
        () => this.period,
        (shown) => isClassic && shown && void alerts.run(shown),
        { fireImmediately: true },
      ),
      // After a reload, the list keeps the filter for the approval, so the approval continues as
      // well.
      reaction(
        () => approval.isOn,
        (isOn) => keepScreenState(approving, place, isOn),
      ),
      when(
        () => approver.canApprove && !list.isNew,
        () => {
          if (keptScreenState(approving, place)) approval.goOn();
        },
      ),
      // Runs before the first time cards are requested. The host's settings take priority over the
      // state that the user left.
      when(
        () => this.period !== undefined,
        () => {
          const turned = takeChosenPeriod(place);
          list.filters.edit({
            ...filters,
            ...(period && { period }),
            ...(turned && { period: turned, ...noApprovals }),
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
      () => transactions.end(),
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
    filters.edit({ period, ...noApprovals });
    filters.apply('period', 'own', 'manager');
  };

  readonly forgetApprovals = (): void => {
    const { filters } = this.list;
    filters.edit(noApprovals);
    filters.apply('own', 'manager');
  };

  /**
   * Returns the query for the list, the totals and "select all". Undefined if no employee matches.
   */
  people(
    { search, filters }: Query<SummaryListFilters> = this.list.query,
  ): Promise<SummaryQuery | undefined> {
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
      const people = await this.people();
      const all = people ? await this.readAll(people) : [];
      // If the period or the filters have changed meanwhile, nobody is selected.
      if (search === list.search && applied === filters.applied)
        list.tick(all.filter((one) => !list.isTicked(one)));
    } catch (error) {
      Tracker.errors.log(error);
      void toast('vandrel.app.time.cards.approval.allFailed');
    }
  }

  /** Loads everything again after a change in the list or on a time card. */
  readonly refresh = async (): Promise<void> => {
    const { list, approvals, alerts } = this;
    const { filters, query } = list;
    this.totalsOf = undefined;
    this.insightsOf = undefined;
    approvals.forget();
    void alerts.again();
    const isDone = await approvals
      .hasNobodyLeft(summaryQueryOf(query), filters.applied)
      .catch(() => false);
    if (!isDone) return list.again();
    filters.edit({ manager: [] });
    filters.apply('manager');
  };

  readonly setFullWindow = (isFull: boolean): void => {
    pageFrame.fullScreen = isFull;
    keepScreenState(inWholeWindow, this.place!, isFull);
  };

  readonly reload = async (): Promise<void> => {
    const { list } = this;
    await this.refresh();
    summaryAnalytics.refresh(list.state === 'loaded', shownSummaryOf(list));
  };

  private async sumUp() {
    const { query } = this.list;
    const { period } = query.filters;
    if (!period) return;
    if (this.host.isClassic)
      this.approvals
        .read(summaryQueryOf(query))
        .catch(logAndSwallow('The approvals could not be counted.'));
    const people = await this.people(query);
    const isKnown = isEqual(people, this.totalsOf);
    const hasInsights = isEqual(period, this.insightsOf);
    if (!isKnown && people) void this.totals.run(people);
    if (!hasInsights) void this.insights.run(period);
    if (isKnown && hasInsights) this.transactions.leave();
    this.totalsOf = people;
    this.insightsOf = period;
  }

  private async ask(query: Query<SummaryListFilters>) {
    this.transactions.startFor(query);
    const { page, size, sort } = query;
    const people = await this.people(query);
    if (!people) return { rows: [], total: 0, columns: undefined };
    const CustomLayoutID = this.layouts.currentId;
    const answer = await this.transactions.call(
      this.host.account,
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
        ...people,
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
    const isLast = rows.length < size;
    const total = TotalEmployees ?? (page - 1) * size + rows.length + (isLast ? 0 : 1);
    this.isCounted.set(isLast || TotalEmployees !== undefined);
    // A layout that was deleted elsewhere has no columns, so the standard ones are shown.
    const isCustom = CustomLayoutID !== standardLayoutId && CustomLayoutColumns.length > 0;
    return { rows, total, columns: isCustom ? CustomLayoutColumns : undefined, hasAdjustments };
  }

  private find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]> {
    const people = { ...everybodyFilter, ...rangeOf(period), IncludedEmployeesUserIds: ids };
    return this.read(people, ids.length);
  }

  private async readAll(people: SummaryQuery): Promise<readonly SummaryEmployee[]> {
    const total = this.isCounted.get() ? this.list.total : Number.POSITIVE_INFINITY;
    const all = new Map<UserId, SummaryEmployee>();
    for (let page = 1; ; page += 1) {
      const { size } = all;
      for (const one of await this.read(people, Math.min(total, mostAtOnce), page))
        all.set(one.UserID, one);
      if (all.size === size || all.size >= total) return [...all.values()];
    }
  }

  /** Loads `count` employees in one page, whatever page size the list has. */
  private async read(
    people: SummaryQuery,
    count: number,
    number = 1,
  ): Promise<readonly SummaryEmployee[]> {
    const page = {
      ItemsPerPage: count,
      PageNumber: number,
      SortAscending: true,
      CustomLayoutID: this.layouts.currentId,
    };
    const { Employees = [] } = await this.host.account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      { ...people, ...page },
    );
    return Employees;
  }
}
