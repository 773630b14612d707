import { Action } from '@vandrel/framework/action';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { Query } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { keep, kept } from '@vandrel/framework/way-back';
import type { TimeAccount } from '@vandrel/time/account';
import { Approver } from '@vandrel/time/approval';
import type { GrandTotals, SummaryEmployee, SummaryQuery } from '@vandrel/time/operations';
import { type PeriodSelection, presentPeriod, type ShownPeriod } from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePreference, UserId } from '@vandrel/time/records';
import { isEqual, omit } from 'es-toolkit';
import { reaction, when } from 'mobx';
import { Layouts, standardLayout } from '../layouts/layouts';
import { BatchApproval } from './batch-approval';
import { type Insights, loadInsights } from './insights';
import type { SummaryRights } from './statuses';
import type { SummaryFilterValues } from './summary-filters';
import { type Asked, asked, type Filters, rangeOf, type SummaryList, summaryList } from './summary-list';
import type { Key } from './texts/en';
import { Transactions } from './transactions';

/** Under which it is kept that somebody is approving. */
const approving = 'time.cards.approving';

export interface SummaryHost {
  company: ClientSelectionItem | undefined;
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  rights: SummaryRights;
  seesTimeOff: boolean;
  /** A row leads to its time card; else to its person. */
  canOpenCards: boolean;
  hasDetails: boolean;
  /** How its periods are measured at first. */
  selection: PeriodSelection;
  /** Where it begins, when its host says so. */
  period?: ShownPeriod;
  filters?: Partial<SummaryFilterValues>;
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
  private readonly transactions = new Transactions();
  private last: Query<Filters> | undefined;
  /** For which days there are insights, and for whom totals. */
  private summed: ShownPeriod | undefined;
  private totalled: Asked | undefined;

  constructor(readonly host: SummaryHost) {
    const { account, access, rights, seesTimeOff } = host;
    const { transactions } = this;
    this.layouts = new Layouts(account);
    this.insights = new Load((period) => loadInsights({ account, transactions, seesTimeOff }, period));
    this.totals = new Load((people) => transactions.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_GRAND_TOTALS', people));
    this.list = summaryList({
      ask: (query, of) => this.ask(query, of),
      start: async () => {
        const present = () => presentPeriod(account, host.selection === 'Week' ? 'Week' : 'PayPeriod');
        const [period] = await Promise.all([host.period ?? present(), this.layouts.load()]);
        return { period };
      },
      layout: () => this.layouts.current,
      reader: host,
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
    const { list, layouts, approver, approval, insights, totals, transactions } = this;
    const { filters, period } = this.host;
    return [
      approver.connect(),
      list.connect(place),
      reaction(
        () => layouts.current,
        () => !list.isNew && void list.again(),
      ),
      // Insights are about a period, totals about all who are looked for: neither may keep the list waiting.
      reaction(
        () => list.state === 'loaded' && !list.isNew,
        (isThere) => isThere && this.sumUp(),
      ),
      reaction(() => list.filters.applied.period, approval.forget),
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
          list.filters.edit({ ...filters, ...(period && { period }) });
          list.filters.apply();
        },
      ),
      approval.end,
      insights.end,
      totals.end,
      () => transactions.end(),
    ].flat();
  }

  get period(): ShownPeriod | undefined {
    return this.list.filters.applied.period;
  }

  readonly turnTo = (period: ShownPeriod): void => {
    const { filters } = this.list;
    filters.edit({ period });
    filters.apply('period');
  };

  private async tickAll(): Promise<void> {
    const { list } = this;
    const people = asked(list.query);
    try {
      const all = await this.read(people, list.total);
      // Of another period, or of others than those, nobody was meant.
      if (isEqual(people, asked(list.query))) list.tick(all.filter((one) => !list.isTicked(one)));
    } catch (error) {
      Tracker.errors.log(error);
      void inject(ToastFactory).showSimpleToast('vandrel.app.time.cards.approval.allFailed' satisfies Key);
    }
  }

  private async refresh(): Promise<void> {
    this.totalled = undefined;
    this.summed = undefined;
    await this.list.again();
  }

  private sumUp() {
    const { query } = this.list;
    const { period } = query.filters;
    if (!period) return;
    const people = asked(query);
    const [isKnown, hasInsights] = [isEqual(people, this.totalled), isEqual(period, this.summed)];
    if (!isKnown) void this.totals.run(people);
    if (!hasInsights) void this.insights.run(period);
    if (isKnown && hasInsights) this.transactions.endUnlessBusy();
    this.totalled = people;
    this.summed = period;
  }

  private async ask(query: SummaryQuery, of: Query<Filters>) {
    this.measure(of);
    const answer = await this.transactions.call(this.host.account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', query);
    const { Employees: rows, TotalEmployees, CustomLayoutColumns } = answer;
    const { CustomLayoutID, PageNumber, ItemsPerPage } = query;
    // Where it isn't told there is one page more, for as long as they come full.
    const total = TotalEmployees ?? (PageNumber - 1) * ItemsPerPage + rows.length + (rows.length === ItemsPerPage ? 1 : 0);
    const isCustom = CustomLayoutID > 0 && CustomLayoutID !== standardLayout;
    return { rows, total, columns: isCustom ? CustomLayoutColumns : undefined };
  }

  /** What somebody has done to see this. */
  private measure(query: Query<Filters>) {
    const { last } = this;
    const now = { search: query.search, filters: { ...query.filters } } as Query<Filters>;
    this.last = now;
    if (!last) return this.transactions.start('LOAD_TIMECARDSUMMARY');
    if (!isEqual(last.filters.period, now.filters.period)) return this.transactions.start('NAVIGATE_TIMECARDSUMMARY');
    if (last.search !== now.search) return this.transactions.start('SEARCH_TIMECARDSUMMARY');
    if (!isEqual(omit(last.filters, ['period']), omit(now.filters, ['period']))) this.transactions.start('FILTER_TIMECARDSUMMARY');
  }

  private find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]> {
    const people = {
      ...rangeOf(period),
      UserSearchString: '',
      EmployeeFilterTypes: [],
      EmployeeCustomFilterId: 0,
      SelectedOrgFilterIds: [],
      SelectedEmployeeStatusFilterIds: [],
      IncludedEmployeesUserIds: ids,
    };
    return this.read(people, ids.length);
  }

  /** So many in one page, whatever the list shows. */
  private async read(people: Asked, count: number): Promise<readonly SummaryEmployee[]> {
    const page = { ItemsPerPage: count, PageNumber: 1, SortAscending: true, CustomLayoutID: this.layouts.current };
    const { Employees } = await this.host.account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', { ...people, ...page });
    return Employees;
  }
}
