import { lastNameFirst } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { type Column, type List, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import { type CurrentSelection, chooseEmployee } from '../shared/current-selection';
import type { PlanDistribution, PlanLoan } from '../shared/plan-records';
import { ask, can } from '../shared/remote';
import { RowPerson } from '../shared/row-person';
import { asListColumns, TypedCard, type TypedColumns } from '../shared/typed-columns';
import { distributionColumns, statusTexts, typeTexts, withDistributionIds } from './distributions';
import { ids } from './ids';
import { loanLooks, loanState, loanTexts } from './loans';
import type { DistributionPageContext, LoanPageContext } from './owned-record';
import type { Key } from './texts/en';
import { loadOwner } from './whose-row';

type Owned = Pick<PlanLoan, 'employee'>;

function Owner({ row: { employee } }: { row: Owned }) {
  const text = useText<Key>();
  const { givenName, surname, payrollEmployeeNumber = '--' } = employee ?? {};
  return (
    <RowPerson firstName={givenName} lastName={surname}>
      {text('retirement.loansAndDistributions.id', payrollEmployeeNumber)}
    </RowPerson>
  );
}

const owner = {
  text: 'retirement.loansAndDistributions.employee',
  sort: 'asc',
  search: true,
  draw: Owner,
  value: ({ employee }: Owned) => lastNameFirst(employee?.surname, employee?.givenName),
} as const satisfies Column<Owned>;
const ownerNumber = {
  text: 'retirement.loansAndDistributions.employee',
  search: true,
  hidden: true,
  value: ({ employee }: Owned) => employee?.payrollEmployeeNumber,
} as const satisfies Column<Owned>;

const loanColumns = {
  state: {
    text: 'retirement.loan.state',
    type: 'statusCell',
    sort: 'asc',
    texts: loanTexts,
    looks: loanLooks,
    value: loanState,
  },
  issueDate: {
    text: 'retirement.loan.issued',
    type: 'dateCell',
    sort: 'desc',
    value: ({ oldIssueDate, issueDate }) => oldIssueDate || issueDate,
  },
  originalBalance: {
    text: 'retirement.loan.borrowed',
    type: 'currencyCell',
    sort: 'desc',
    value: ({ oldOriginalBalance, originalBalance }) => oldOriginalBalance ?? originalBalance,
  },
  outstandingBalance: { text: 'retirement.loan.owed', type: 'currencyCell', sort: 'desc' },
  paymentAmount: { text: 'retirement.loan.paymentAmount', type: 'currencyCell', sort: 'desc' },
} as const satisfies TypedColumns<PlanLoan>;

const typedDistributions = {
  type: { text: 'retirement.distribution.type', type: 'textCell', sort: 'asc', texts: typeTexts },
  ...distributionColumns,
} as const satisfies TypedColumns<PlanDistribution>;

interface PlanListOptions<Row> {
  rel: string;
  createList(load: () => Promise<Row[]>): List<Row, any>;
  /** The page that opens for a row. `contextOf` returns its context. */
  app: string;
  contextOf(row: Row): object;
}

/** A list of the whole plan. It may be incomplete, as the service limits the number of rows. */
class PlanListController<Row extends Owned> {
  isIncomplete = false;
  readonly list: List<Row, any>;
  /** Opens the page of a row, and selects the employee that it belongs to. */
  readonly opening: Action<[row: Row]>;
  private place: Place | undefined = undefined;

  constructor(
    private readonly current: CurrentSelection,
    private readonly options: PlanListOptions<Row>,
  ) {
    this.list = options.createList(() => this.load());
    this.opening = new Action((row) => this.open(row), this.messages);
    observed(this);
  }
  connect(place: Place) {
    this.place = place;
    const leave = () => {
      this.place = undefined;
    };
    return [...this.list.connect(place), leave];
  }

  /** The id of the message area. */
  get messages(): string {
    return `retirement.plan.${this.options.rel}`;
  }
  get canOpen(): boolean {
    return isAppAvailable(this.options.app) && can(this.current.company, rels.workers);
  }
  private async open(row: Row) {
    const owner = await loadOwner(this.current.company, row);
    // The user has left the page in the meantime.
    if (!this.place) return;
    chooseEmployee(this.place, this.current, {
      ...owner,
      payrollNumber: owner.payrollEmployeeNumber,
    });
    openApp(this.options.app, {
      employeeNumber: owner.employeeNumber,
      ...this.options.contextOf(row),
    });
  }

  private async load(): Promise<Row[]> {
    const { rows, metadata } = await ask.page<Row>(this.current.company, this.options.rel);
    this.isIncomplete = metadata['maxCountExceeded'] === true;
    return rows;
  }
}

const planLoans = (current: CurrentSelection) =>
  new PlanListController<PlanLoan>(current, {
    rel: rels.loans,
    createList: (load) =>
      list<PlanLoan>()({
        key: ({ employee, order }) => `${employee?.uniqueId} ${order}`,
        subject: () => current.company.companyId,
        load,
        columns: { owner, ownerNumber, ...asListColumns(loanColumns) },
        filters: { state: optionsFilter(loanTexts) },
        size: 50,
        remember: 'retirement.planLoans',
      }),
    app: retirementApps.loan,
    contextOf: ({ order }): Omit<LoanPageContext, 'employeeNumber'> => ({ order }),
  });
const planDistributions = (current: CurrentSelection) =>
  new PlanListController<PlanDistribution>(current, {
    rel: rels.distributions,
    createList: (load) =>
      list<PlanDistribution>()({
        key: ({ employee, distributionId }) => `${employee?.uniqueId} ${distributionId}`,
        subject: () => current.company.companyId,
        load: async () => withDistributionIds(await load()),
        columns: { owner, ownerNumber, ...asListColumns(typedDistributions) },
        filters: { type: optionsFilter(typeTexts), status: optionsFilter(statusTexts) },
        sortedBy: 'requestDate',
        size: 50,
        remember: 'retirement.planDistributions',
      }),
    app: retirementApps.distribution,
    contextOf: ({ distributionId, type }): Omit<DistributionPageContext, 'employeeNumber'> => ({
      distributionId,
      type,
    }),
  });

interface PlanListSectionProps<Row extends Owned> {
  createController(): PlanListController<Row>;
  title: Key;
  /** Shown if the list is empty. */
  emptyText: Key;
  autoId: string;
  columns: TypedColumns<Row>;
}

const PlanListSection = observer(function PlanListSection<Row extends Owned>({
  createController,
  title,
  emptyText,
  autoId,
  columns,
}: PlanListSectionProps<Row>) {
  const text = useText<Key>();
  const planList = useController(createController);
  return (
    <section className="retirement-part" aria-busy={planList.opening.isRunning}>
      <h2>{text(title)}</h2>
      {planList.isIncomplete && (
        <QelAlert status="INFORMATION" text="retirement.loansAndDistributions.cut" />
      )}
      <div>
        <QelMessages id={planList.messages} />
        <QelList
          list={planList.list}
          label={title}
          autoId={autoId}
          narrowRow={(row) => (
            <TypedCard row={row} columns={columns}>
              {planList.canOpen ? (
                <button type="button" className="qel-list-open">
                  <Owner row={row} />
                </button>
              ) : (
                <Owner row={row} />
              )}
            </TypedCard>
          )}
          onOpen={planList.canOpen ? (row) => void planList.opening.run(row) : undefined}
          empty={<QelEmptyStateMessage title={emptyText} />}
        />
      </div>
    </section>
  );
});

export const PlanLoanList = ({ current }: { current: CurrentSelection }) => (
  <PlanListSection<PlanLoan>
    createController={() => planLoans(current)}
    title="retirement.loansAndDistributions.loans"
    emptyText="retirement.loansAndDistributions.noLoans"
    autoId={ids.LOANS_AND_DISTRIBUTIONS.LOANS_GRID.TABLE}
    columns={loanColumns}
  />
);
/** The list of all distributions, including rollovers into the plan. */
export const PlanDistributionList = ({ current }: { current: CurrentSelection }) => (
  <PlanListSection<PlanDistribution>
    createController={() => planDistributions(current)}
    title="retirement.loansAndDistributions.distributions"
    emptyText="retirement.loansAndDistributions.noDistributions"
    autoId={ids.LOANS_AND_DISTRIBUTIONS.DISTRIBUTIONS_GRID.TABLE}
    columns={typedDistributions}
  />
);
