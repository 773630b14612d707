import { today } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import type { DrawerManager } from '@vandrel/framework/drawers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { frameDisplay } from '@vandrel/framework/frame-display';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Query } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { keep, kept } from '@vandrel/framework/way-back';
import { quon } from '@vandrel/quon/quon';
import type { TimeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import type { GrandTotals, SummaryEmployee } from '@vandrel/time/operations';
import { type PeriodSelection, presentPeriod, type ShownPeriod } from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePreference, UserId } from '@vandrel/time/records';
import { isEqual, omit } from 'es-toolkit';
import { observable, reaction, when } from 'mobx';
import { type Alert, loadAlerts } from './alerts';
import { ApprovalFilters } from './approval-filters';
import { type Asked, everybody, rangeOf } from './asked';
import { BatchApproval } from './batch-approval';
import { rangeChanged } from './drawer-contexts';
import { takeDays } from './hand-over';
import { type Insights, loadInsights } from './insights';
import { Layouts } from './layouts/layouts';
import { standardLayout } from './layouts/pay-categories';
import { Reminders } from './reminders';
import { rowTools } from './row-tools';
import type { SummaryRights } from './statuses';
import { summaryAnalytics } from './summary-analytics';
import { freeOfContradiction, type SummaryFilterValues } from './summary-filters';
import { asked, type Filters, type SummaryList, summaryList } from './summary-list';
import { follow, seen } from './summary-reports';
import { Transactions } from './transactions';

/** Under which it is kept that somebody is approving. */
const approving = 'time.cards.approving';
const shownLayout = 'time.cards.layout';
const inWholeWindow = 'time.cards.wholeWindow';

/** Thousands in one answer would take longer than anybody waits for it. */
const mostAtOnce = 1000;

const noApprovals = { own: [], manager: [] };

export type OpenDrawer = DrawerManager['openDrawer'];

export interface SummaryHost {
  /** For a company without the newer summary: approvals are counted, people reminded, and what is wrong stands above the list. */
  isClassic: boolean;
  company: ClientSelectionItem | undefined;
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  rights: SummaryRights;
  seesTimeOff: boolean;
  /** A row leads to the newer screen of one time card; else to the classic one. */
  hasNewerCard: boolean;
  /** Where there is none, it leads to its person. */
  hasDetails: boolean;
  /** How its periods are measured at first. */
  selection: PeriodSelection;
  /** Where it begins, when its host says so. */
  period?: ShownPeriod;
  filters?: Partial<SummaryFilterValues>;
  /** Of a host with drawers of its own. */
  openDrawer?: OpenDrawer;
  /** Leads back to the host’s classic time cards. */
  classicToggle?: { text: string; testId: string; onClick(): void };
}

/** All time cards of a company: the list first, and what sums it up once that is there. */
export class SummaryController {
  readonly layouts: Layouts;
  readonly list: SummaryList;
  readonly approver: Approver;
  readonly approval: BatchApproval;
  /** Ticks all whom somebody looks for, also on pages that nobody has turned to. */
  readonly tickingAll = new Action(() => this.tickAll());
  readonly insights: Load<Insights, [ShownPeriod]>;
  readonly totals: Load<GrandTotals, [Asked]>;
  readonly approvals: ApprovalFilters;
  readonly alerts: Load<Readonly<Record<Alert, number>>, [ShownPeriod]>;
  readonly reminders: Reminders;
  /** Not every service tells how many there are on further pages. */
  readonly isCounted = observable.box(false);
  private readonly transactions: Transactions;
  private place: Place | undefined;
  /** The days whose insights are there, and the people whose totals. */
  private insightsOf: ShownPeriod | undefined;
  private totalsOf: Asked | undefined;

  constructor(readonly host: SummaryHost) {
    const { account, access, rights, seesTimeOff, isClassic } = host;
    const transactions = new Transactions(isClassic);
    this.transactions = transactions;
    this.layouts = new Layouts(account);
    this.alerts = loadAlerts(account);
    this.reminders = new Reminders(account);
    this.approvals = new ApprovalFilters((people) =>
      account.call('ADMIN.TIMECARD.GET_TIMECARD_APPROVALS', omit(people, ['IncludedEmployeesUserIds'])),
    );
    this.insights = new Load((period) => loadInsights({ account, transactions, seesTimeOff }, period));
    this.totals = new Load((people) => transactions.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS', people));
    this.list = summaryList({
      ask: (query) => this.ask(query),
      start: async () => {
        const present = () => presentPeriod(account, host.selection === 'Week' ? 'Week' : 'PayPeriod');
        const [period] = await Promise.all([host.period ?? present(), this.layouts.load(kept(shownLayout, this.place!))]);
        return { period };
      },
      reader: { ...host, isUnderWay: () => (this.period?.to ?? '') >= today() },
      isClassic,
      tools: rowTools(this),
      isApproving: () => this.approval.isOn,
    });
    this.approver = new Approver(account, access, (request) => {
      transactions.start('BATCH_APPROVE_TIMECARDSUMMARY');
      return transactions.call(account, 'ADMIN.TIMETRACK.TIMECARD.APPROVE', request);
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
      frameDisplay.fullScreen = kept(inWholeWindow, place) ?? false;
      summaryAnalytics.open();
    }
    return [
      approver.connect(),
      ...(isClassic ? follow(list, () => approval.submitting.isOn) : []),
      // Before the list hears of it.
      reaction(
        () => list.filters.applied,
        (now, before) => {
          const change = freeOfContradiction(now, before);
          if (!change) return;
          list.filters.edit(change);
          list.filters.apply('time', 'attention');
        },
      ),
      list.connect(place),
      reaction(
        () => [layouts.current, layouts.edition],
        () => {
          keep(shownLayout, place, layouts.current);
          if (!list.isNew) void list.again();
        },
        { equals: isEqual },
      ),
      // Insights are about a period, totals about all who are looked for: neither may keep the list waiting.
      reaction(
        () => list.state === 'loaded' && !list.isNew,
        (isThere) => isThere && void this.sumUp().catch(logAndSwallow('The time cards could not be summed up.')),
      ),
      reaction(() => list.filters.applied.period, approval.forget),
      reaction(
        () => this.period,
        (shown) => isClassic && shown && void alerts.run(shown),
        { fireImmediately: true },
      ),
      // The list comes back with the filter of whoever was approving: so does the rest.
      reaction(
        () => approval.isOn,
        (isOn) => keep(approving, place, isOn),
      ),
      when(
        () => approver.mayApprove && !list.isNew,
        () => {
          if (kept(approving, place)) approval.goOn();
        },
      ),
      // Before the first time cards are asked for. What the host says counts more than how somebody left them.
      when(
        () => this.period !== undefined,
        () => {
          const turned = takeDays(place);
          list.filters.edit({ ...filters, ...(period && { period }), ...(turned && { period: turned, ...noApprovals }) });
          list.filters.apply();
        },
      ),
      alerts.end,
      // One that was on its way when somebody came back from a card, too.
      quon.bus.on(rangeChanged, this.refresh),
      approval.end,
      insights.end,
      totals.end,
      () => transactions.end(),
      () => {
        if (isClassic) frameDisplay.fullScreen = false;
      },
    ].flat();
  }

  get period(): ShownPeriod | undefined {
    return this.list.filters.applied.period;
  }

  /** Who has approved what is another matter on other days. */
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

  /** Whom list, totals and "select all" are about; none where that is nobody. */
  people({ search, filters }: Query<Filters> = this.list.query): Promise<Asked | undefined> {
    return this.approvals.narrow(asked({ search, filters }), filters);
  }

  /** All whom an alert is about, whoever was looked for before. */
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
      // Of another period, or of others than those, nobody was meant.
      if (search === list.search && applied === filters.applied) list.tick(all.filter((one) => !list.isTicked(one)));
    } catch (error) {
      Tracker.errors.log(error);
      void toast('vandrel.app.time.cards.approval.allFailed');
    }
  }

  /** Something has changed, here or on a card. */
  readonly refresh = async (): Promise<void> => {
    const { list, approvals, alerts } = this;
    const { filters, query } = list;
    this.totalsOf = undefined;
    this.insightsOf = undefined;
    approvals.forget();
    void alerts.again();
    const isDone = await approvals.isDone(asked(query), filters.applied).catch(() => false);
    if (!isDone) return list.again();
    filters.edit({ manager: [] });
    filters.apply('manager');
  };

  /** The time cards take the whole window, or give it back. */
  readonly fill = (isFull: boolean): void => {
    frameDisplay.fullScreen = isFull;
    keep(inWholeWindow, this.place!, isFull);
  };

  readonly reload = async (): Promise<void> => {
    const { list } = this;
    await this.refresh();
    summaryAnalytics.refresh(list.state === 'loaded', seen(list));
  };

  private async sumUp() {
    const { query } = this.list;
    const { period } = query.filters;
    if (!period) return;
    if (this.host.isClassic) this.approvals.read(asked(query)).catch(logAndSwallow('The approvals could not be counted.'));
    const people = await this.people(query);
    const isKnown = isEqual(people, this.totalsOf);
    const hasInsights = isEqual(period, this.insightsOf);
    if (!isKnown && people) void this.totals.run(people);
    if (!hasInsights) void this.insights.run(period);
    if (isKnown && hasInsights) this.transactions.leave();
    this.totalsOf = people;
    this.insightsOf = period;
  }

  private async ask(query: Query<Filters>) {
    this.transactions.startFor(query);
    const { page, size, sort } = query;
    const people = await this.people(query);
    if (!people) return { rows: [], total: 0, columns: undefined };
    const CustomLayoutID = this.layouts.current;
    const answer = await this.transactions.call(this.host.account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...people,
      ItemsPerPage: size,
      PageNumber: page,
      SortAscending: sort?.direction !== 'desc',
      CustomLayoutID,
    });
    const { Employees: rows = [], TotalEmployees, CustomLayoutColumns = [], HasPayAdjustmentTypes: hasAdjustments } = answer;
    // Where it isn't told there is one page more, for as long as they come full.
    const isLast = rows.length < size;
    const total = TotalEmployees ?? (page - 1) * size + rows.length + (isLast ? 0 : 1);
    this.isCounted.set(isLast || TotalEmployees !== undefined);
    // One that was removed elsewhere has none: its user still wants to see something.
    const isCustom = CustomLayoutID !== standardLayout && CustomLayoutColumns.length > 0;
    return { rows, total, columns: isCustom ? CustomLayoutColumns : undefined, hasAdjustments };
  }

  private find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]> {
    const people = { ...everybody, ...rangeOf(period), IncludedEmployeesUserIds: ids };
    return this.read(people, ids.length);
  }

  private async readAll(people: Asked): Promise<readonly SummaryEmployee[]> {
    const total = this.isCounted.get() ? this.list.total : Number.POSITIVE_INFINITY;
    const all = new Map<UserId, SummaryEmployee>();
    for (let page = 1; ; page += 1) {
      const { size } = all;
      for (const one of await this.read(people, Math.min(total, mostAtOnce), page)) all.set(one.UserID, one);
      if (all.size === size || all.size >= total) return [...all.values()];
    }
  }

  /** So many in one page, whatever the list shows. */
  private async read(people: Asked, count: number, number = 1): Promise<readonly SummaryEmployee[]> {
    const page = { ItemsPerPage: count, PageNumber: number, SortAscending: true, CustomLayoutID: this.layouts.current };
    const { Employees = [] } = await this.host.account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', { ...people, ...page });
    return Employees;
  }
}
