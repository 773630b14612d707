import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Query } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import type { ApprovalRequest, GrandTotals, SummaryEmployee, SummaryQuery } from '@vandrel/time/operations';
import { type PeriodSelection, presentPeriod, type ShownPeriod } from '@vandrel/time/period-navigator';
import type { TimePreference, UserId } from '@vandrel/time/records';
import { isEqual, omit } from 'es-toolkit';
import { reaction, when } from 'mobx';
import type { SummaryFilterValues } from '../filters/summary-filters';
import { Layouts, standardLayout } from '../layouts/layouts';
import { BatchApproval } from './batch-approval';
import { type Insights, loadInsights } from './insights';
import type { SummaryRights } from './statuses';
import { type Asked, asked, type Filters, rangeOf, type SummaryList, summaryList } from './summary-list';
import { Transactions } from './transactions';

export interface SummaryHost {
  company: ClientSelectionItem | undefined;
  account: TimeAccount;
  preference: TimePreference;
  rights: SummaryRights;
  seesTimeOff: boolean;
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
  readonly approval: BatchApproval;
  readonly role: Load<number | undefined>;
  readonly insights: Load<Insights, [ShownPeriod]>;
  readonly totals: Load<GrandTotals, [Asked]>;
  private readonly transactions = new Transactions();
  private last: Query<Filters> | undefined;
  /** For which days there are insights, and for whom totals. */
  private summed: ShownPeriod | undefined;
  private totalled: Asked | undefined;

  constructor(readonly host: SummaryHost) {
    const { account, rights, seesTimeOff } = host;
    const { transactions } = this;
    this.layouts = new Layouts(account);
    this.role = new Load(async () => {
      const { ManagerApprovalRole } = await account.call('ADMIN.TIMETRACK.USERINFO.GET_MANAGER_APPROVAL_ROLE', {});
      return ManagerApprovalRole < 0 ? undefined : ManagerApprovalRole;
    });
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
    this.approval = new BatchApproval({
      company: host.company?.displayName ?? '',
      list: this.list,
      rights,
      role: () => (this.mayApprove ? this.role.value : undefined),
      approve: (request) => this.approve(request),
      find: (ids, period) => this.find(ids, period),
      onDone: () => void this.refresh(),
    });
  }

  connect(place: Place) {
    const { list, layouts, approval, role, insights, totals, transactions } = this;
    const { filters, period } = this.host;
    void role.run();
    return [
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
      // Before the first time cards are asked for. What the host says counts more than how somebody left them.
      when(
        () => this.period !== undefined,
        () => {
          list.filters.edit({ ...filters, ...(period && { period }) });
          list.filters.apply();
        },
      ),
      approval.end,
      role.end,
      insights.end,
      totals.end,
      () => transactions.end(),
    ].flat();
  }

  get period(): ShownPeriod | undefined {
    return this.list.filters.applied.period;
  }
  get mayApprove(): boolean {
    const { approvesTimeCards, approvesAdjustments } = this.host.rights;
    return (approvesTimeCards || approvesAdjustments) && this.role.value !== undefined;
  }
  /** They look only: known for certain, not just because nobody has answered yet. */
  get isReader(): boolean {
    return this.role.state === 'loaded' && !this.mayApprove;
  }

  readonly turnTo = (period: ShownPeriod): void => {
    const { filters } = this.list;
    filters.edit({ period });
    filters.apply('period');
  };

  /** Everybody who is looked for, also on pages that nobody has turned to. */
  readonly tickAll = async (): Promise<void> => {
    const { list, layouts } = this;
    const of = list.query;
    const everybody = { ItemsPerPage: list.total, PageNumber: 1, SortAscending: true, CustomLayoutID: layouts.current };
    const { Employees } = await this.host.account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', { ...asked(of), ...everybody });
    // Of another period, or of others than those, nobody was meant.
    if (isEqual(asked(of), asked(list.query))) list.tick(Employees.filter((one) => !list.isTicked(one)));
  };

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
    if (!isEqual(people, this.totalled)) void this.totals.run(people);
    if (!isEqual(period, this.summed)) void this.insights.run(period);
    this.totalled = people;
    this.summed = period;
  }

  private async ask(query: SummaryQuery, of: Query<Filters>) {
    this.measure(of);
    const answer = await this.transactions.call(this.host.account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', query);
    const isCustom = query.CustomLayoutID > 0 && query.CustomLayoutID !== standardLayout;
    return { rows: answer.Employees, total: answer.TotalEmployees, columns: isCustom ? answer.CustomLayoutColumns : undefined };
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

  private approve(request: ApprovalRequest) {
    this.transactions.start('BATCH_APPROVE_TIMECARDSUMMARY');
    return this.transactions.call(this.host.account, 'ADMIN.TIMETRACK.TIMECARD.APPROVE', request);
  }

  private async find(ids: readonly UserId[], period: ShownPeriod): Promise<readonly SummaryEmployee[]> {
    const { Employees } = await this.host.account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...rangeOf(period),
      UserSearchString: '',
      ItemsPerPage: ids.length,
      PageNumber: 1,
      SortAscending: true,
      CustomLayoutID: this.layouts.current,
      EmployeeFilterTypes: [],
      EmployeeCustomFilterId: 0,
      SelectedOrgFilterIds: [],
      SelectedEmployeeStatusFilterIds: [],
      IncludedEmployeesUserIds: ids,
    });
    return Employees;
  }
}
