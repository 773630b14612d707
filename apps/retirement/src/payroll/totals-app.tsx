import './payroll.css';
import { today, yearOf } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { screenFilter } from '@vandrel/framework/filters';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact } from '@vandrel/framework/kit/facts';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { type Columns, list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { rels } from '../shared/codes';
import type { YearTotals } from '../shared/contribution-records';
import { RetirementPageFrame } from '../shared/page-frame';
import { hidesPay } from '../shared/pay-figures';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { RowCard } from '../shared/row-card';
import { nameColumn, RowPerson } from '../shared/row-person';
import { amountText } from '../shared/typed-cell';
import { useIsAdvisor } from './advisor';
import { ids } from './ids';
import { loadTotals } from './payrolls';
import type { Key } from './texts/en';
import { editTotals, TOTALS_CHANGED } from './totals-dialog';
import { isLastYearOpen, isOpen, yearsShown } from './years';

const id = ids.ANNUAL_PAYROLL_TOTALS_APP;

/** The page with the yearly pay of each employee, as the plan received it from payrolls. */
export function AnnualPayrollTotalsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.payrolls}>
      {({ company }) => (
        <>
          <Banner company={company} />
          <Totals company={company} />
        </>
      )}
    </RetirementPageFrame>
  );
}

function Banner({ company }: { company: PlanCompany }) {
  const textKey = isLastYearOpen(today())
    ? 'retirement.annual.payroll.totals.banner.desc.before'
    : 'retirement.annual.payroll.totals.banner.desc.after';
  return (
    <PictureBanner
      icon="quon-i-chart-linechart-01"
      title="retirement.annual.payroll.totals.banner.title"
      text={company.isPayrollIntegration ? undefined : textKey}
      data-testid={id.BANNER}
    />
  );
}

const TotalsContext = createContext<{ company: PlanCompany; isAdvisor: boolean } | undefined>(
  undefined,
);

interface RowProps {
  row: YearTotals;
}

const Name = ({ row: { firstName, lastName, maskedSsn } }: RowProps) => (
  <RowPerson firstName={firstName} lastName={lastName}>
    {maskedSsn}
  </RowPerson>
);

function Correction({ row }: RowProps) {
  const text = useText<Key>();
  const { company, isAdvisor } = useContext(TotalsContext)!;
  if (company.isPayrollIntegration || !isOpen(row.planYear, today())) return null;
  const options = () => [
    {
      text: 'retirement.annualTotals.editEntry.button',
      autoId: `${id.EDIT_ENTRY}.${row.employeeNumber}`,
      disabled: isAdvisor || !can(company, rels.correctTotals),
      onClick: () => editTotals({ company, totals: row }),
    },
  ];
  return (
    <QelRowMenu
      label={text(
        'retirement.annualTotals.actionsFor',
        lastNameFirst(row.lastName, row.firstName) || row.employeeNumber,
      )}
      autoId={`${id.MENU}.${row.employeeNumber}`}
      options={options}
    />
  );
}

const columns = {
  name: nameColumn('retirement.payrolls.employee' satisfies Key, Name),
  maskedSsn: { text: 'retirement.payrolls.employee', search: true, hidden: true },
} as const satisfies Columns<YearTotals>;

const figures = {
  salary: { text: 'retirement.annualTotals.editEntry.modal.salary', sort: 'desc', money: true },
  hours: {
    text: 'retirement.annualTotals.editEntry.modal.hours',
    sort: 'desc',
    align: 'end',
    draw: ({ row: { hours } }: RowProps) => (hours === undefined ? '' : qelCurrency(hours)),
  },
  socSecWages: {
    text: 'retirement.annualTotals.editEntry.modal.socSecWages',
    sort: 'desc',
    money: true,
  },
} as const satisfies Columns<YearTotals>;

const corrections = {
  text: 'retirement.payrolls.actions',
  hasTools: true,
  value: () => undefined,
  draw: Correction,
} as const;

const Card = ({ row }: RowProps) => (
  <RowCard name={<Name row={row} />} actions={<Correction row={row} />}>
    <Fact label={figures.salary.text}>{row.salary !== undefined && amountText(row.salary)}</Fact>
    <Fact label={figures.hours.text}>{qelCurrency(row.hours) || '--'}</Fact>
    <Fact label={figures.socSecWages.text}>
      {row.socSecWages !== undefined && amountText(row.socSecWages)}
    </Fact>
  </RowCard>
);

const totalsList = (company: PlanCompany) =>
  list<YearTotals>()({
    key: ({ employeeNumber, planYear }) => `${employeeNumber} ${planYear}`,
    subject: () => company.companyId,
    load: (_of, { filters }) => loadTotals(company, filters.planYear),
    columns: {
      ...columns,
      ...(hidesPay(company) ? pick(figures, ['hours']) : figures),
      ...(!company.isPayrollIntegration && { actions: corrections }),
    },
    filters: { planYear: screenFilter(yearOf(today())) },
    sortedBy: 'name',
    size: 10,
    sizes: [10, 50, 200],
    follows: TOTALS_CHANGED,
  });

const Totals = observer(function Totals({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  const isAdvisor = useIsAdvisor();
  const totals = useController(() => totalsList(company));
  const { filters } = totals;
  const chooseYear = (planYear: number) => {
    filters.edit({ planYear });
    filters.apply();
  };
  return (
    <TotalsContext value={{ company, isAdvisor }}>
      <QelList
        list={totals}
        label="retirement.page.payrollTotals"
        autoId={id.TABLE}
        narrowRow={(row) => <Card row={row} />}
        tools={
          <ZrtInputContainer>
            <select
              aria-label={text('retirement.annualTotals.year')}
              data-testid={id.PLAN_YEAR}
              value={filters.applied.planYear}
              onChange={({ target }) => chooseYear(Number(target.value))}
            >
              {yearsShown(today()).map((year) => (
                <option key={year}>{year}</option>
              ))}
            </select>
          </ZrtInputContainer>
        }
        empty={
          <QelEmptyStateMessage
            icon="search_people"
            title={text('retirement.annualTotals.none', filters.applied.planYear)}
          />
        }
      />
    </TotalsContext>
  );
});
