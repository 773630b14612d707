import { lastNameFirst } from '@vandrel/core/person-name';
import { listOf } from '@vandrel/framework/answers';
import { useController } from '@vandrel/framework/controller';
import { options } from '@vandrel/framework/filters';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { type Column, type List, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { rels } from '../shared/codes';
import type { PlanDistribution, PlanLoan } from '../shared/plan-records';
import type { PlanCompany } from '../shared/records';
import { ask } from '../shared/remote';
import { TypedCard, type TypedColumns, typed } from '../shared/typed-columns';
import { Whose } from '../shared/whose';
import { distributionColumns, statusTexts, typeTexts } from './distributions';
import { ids } from './ids';
import { loanLooks, loanState, loanTexts } from './loans';
import type { Key } from './texts/en';

type Owned = Pick<PlanLoan, 'employee'>;

function Owner({ row: { employee } }: { row: Owned }) {
  const text = useText<Key>();
  const { givenName, surname, payrollEmployeeNumber = '--' } = employee ?? {};
  return (
    <Whose firstName={givenName} lastName={surname}>
      {text('retirement.loansAndDistributions.id', payrollEmployeeNumber)}
    </Whose>
  );
}

const owner = {
  ...{ text: 'retirement.loansAndDistributions.employee' satisfies Key, sort: 'asc', search: true, draw: Owner },
  value: ({ employee }: Owned) => lastNameFirst(employee?.surname, employee?.givenName),
} as const satisfies Column<Owned>;
const ownerNumber = {
  ...{ text: 'retirement.loansAndDistributions.employee' satisfies Key, search: true, hidden: true },
  value: ({ employee }: Owned) => employee?.payrollEmployeeNumber,
} as const satisfies Column<Owned>;

const cardWith =
  <Row extends Owned>(columns: TypedColumns<Row>): ComponentType<{ row: Row }> =>
  ({ row }) => (
    <TypedCard row={row} columns={columns}>
      <Owner row={row} />
    </TypedCard>
  );

const loanColumns = {
  state: {
    ...{ text: 'retirement.loan.state' satisfies Key, type: 'statusCell', sort: 'asc', texts: loanTexts, looks: loanLooks },
    value: loanState,
  },
  issueDate: {
    ...{ text: 'retirement.loan.issued' satisfies Key, type: 'dateCell', sort: 'desc' },
    value: ({ oldIssueDate, issueDate }) => oldIssueDate ?? issueDate,
  },
  originalBalance: {
    ...{ text: 'retirement.loan.borrowed' satisfies Key, type: 'currencyCell', sort: 'desc' },
    value: ({ oldOriginalBalance, originalBalance }) => oldOriginalBalance ?? originalBalance,
  },
  outstandingBalance: {
    ...{ text: 'retirement.loan.owed' satisfies Key, type: 'currencyCell', sort: 'desc' },
    value: ({ outstandingBalance }) => outstandingBalance,
  },
  paymentAmount: {
    ...{ text: 'retirement.loan.paymentAmount' satisfies Key, type: 'currencyCell', sort: 'desc' },
    value: ({ paymentAmount }) => paymentAmount,
  },
} as const satisfies TypedColumns<PlanLoan>;
const LoanCard = cardWith<PlanLoan>(loanColumns);

const typedDistributions = {
  type: {
    ...{ text: 'retirement.distribution.type' satisfies Key, type: 'textCell', sort: 'asc', texts: typeTexts },
    value: ({ type }) => type,
  },
  ...distributionColumns,
} as const satisfies TypedColumns<PlanDistribution>;
const DistributionCard = cardWith<PlanDistribution>(typedDistributions);

/** What the service lists of everybody in a plan, which may not be all. */
class Portion<Row extends Owned> {
  isCut = false;
  readonly list: List<Row, any>;

  constructor(
    private readonly company: PlanCompany,
    private readonly rel: string,
    listOfRows: (load: () => Promise<Row[]>) => List<Row, any>,
  ) {
    this.list = listOfRows(() => this.load());
    observed(this);
  }
  connect(place: Place) {
    return this.list.connect(place);
  }

  private async load(): Promise<Row[]> {
    const { content, metadata } = await ask<Row[]>(this.company, this.rel);
    runInAction(() => {
      this.isCut = metadata['maxCountExceeded'] === true;
    });
    return listOf(content) as Row[];
  }
}

const loansIn = (company: PlanCompany) =>
  new Portion<PlanLoan>(company, rels.loans, (load) =>
    list<PlanLoan>()({
      key: ({ employee, order }) => `${employee?.uniqueId} ${order}`,
      of: () => company.companyId,
      load,
      columns: { owner, ownerNumber, ...typed(loanColumns) },
      filters: { state: options(loanTexts) },
      size: 50,
    }),
  );
const distributionsIn = (company: PlanCompany) =>
  new Portion<PlanDistribution>(company, rels.distributions, (load) =>
    list<PlanDistribution>()({
      key: ({ distributionId }) => distributionId,
      of: () => company.companyId,
      load,
      columns: { owner, ownerNumber, ...typed(typedDistributions) },
      filters: { type: options(typeTexts), status: options(statusTexts) },
      sorted: 'requestDate',
      size: 50,
    }),
  );

interface PartProps<Row extends Owned> {
  rows(): Portion<Row>;
  title: Key;
  none: Key;
  autoId: string;
  card: ComponentType<{ row: Row }>;
}

const Part = observer(function Part<Row extends Owned>({ rows, title, none, autoId, card }: PartProps<Row>) {
  const text = useText<Key>();
  const portion = useController(rows);
  return (
    <section className="retirement-part">
      <h2>{text(title)}</h2>
      {portion.isCut && <QelAlert status="INFORMATION" text={'retirement.loansAndDistributions.cut' satisfies Key} />}
      <QelList list={portion.list} label={title} autoId={autoId} card={card} empty={<QelEmptyStateMessage title={none} />} />
    </section>
  );
});

/** What everybody has borrowed. */
export const PlanLoans = ({ company }: { company: PlanCompany }) => (
  <Part
    rows={() => loansIn(company)}
    title="retirement.loansAndDistributions.loans"
    none="retirement.loansAndDistributions.noLoans"
    autoId={ids.LOANS_AND_DISTRIBUTIONS.LOANS_GRID.TABLE}
    card={LoanCard}
  />
);
/** What everybody has taken out, or brought. */
export const PlanDistributions = ({ company }: { company: PlanCompany }) => (
  <Part
    rows={() => distributionsIn(company)}
    title="retirement.loansAndDistributions.distributions"
    none="retirement.loansAndDistributions.noDistributions"
    autoId={ids.LOANS_AND_DISTRIBUTIONS.DISTRIBUTIONS_GRID.TABLE}
    card={DistributionCard}
  />
);
