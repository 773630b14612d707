import './payroll.css';
import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { list } from '@vandrel/framework/list';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { omit } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { AskSpecialist } from '../form5500/filing/specialist';
import { rels, retirementApps } from '../shared/codes';
import type { ImportedEmployee, PayrollDetails } from '../shared/contribution-records';
import { KeptPageContext } from '../shared/kept-page-context';
import { RetirementPageFrame } from '../shared/page-frame';
import { hidesPay } from '../shared/pay-figures';
import type { PlanCompany } from '../shared/records';
import { amountText, dayText } from '../shared/typed-cell';
import { EntryCard, entryColumns, loanAndTotalColumns } from './entries';
import { ids } from './ids';
import { detailsOf, type SubmissionPageContext } from './payrolls';
import { SubtotalSummary } from './subtotals';
import { loanColumnCount } from './sums';
import type { Key } from './texts/en';

const id = ids.PAYROLL_HISTORY_DETAILS;

export const PayrollHistoryDetailsApp = observer(function PayrollHistoryDetailsApp() {
  const text = useText<Key>();
  const { pageContext } = useController(
    () => new KeptPageContext<SubmissionPageContext>('retirement.payroll'),
  );
  const checkDate = pageContext?.checkDate && dayText(pageContext.checkDate);
  const title = checkDate && text('retirement.payrollHistoryDetails.title', checkDate);
  return (
    <RetirementPageFrame rel={rels.payrolls} title={title || undefined} step={checkDate}>
      {({ company }) =>
        pageContext &&
        (pageContext.confirmationNumber ? (
          <Details
            key={pageContext.confirmationNumber}
            company={company}
            submission={pageContext as SubmissionPageContext}
          />
        ) : (
          <QelEmptyStateMessage
            className="zrt-container"
            title="retirement.payrollHistoryDetails.none"
          >
            <BackButton />
          </QelEmptyStateMessage>
        ))
      }
    </RetirementPageFrame>
  );
});

const BackButton = () => (
  <QelButton
    kind="primary"
    text="retirement.payrollHistoryDetails.backButton"
    autoId={id.BACK}
    onClick={() => openApp(retirementApps.payroll)}
  />
);

function Details({
  company,
  submission,
}: {
  company: PlanCompany;
  submission: SubmissionPageContext;
}) {
  const { load } = useController(() => loadOnce(() => detailsOf(company, submission)));
  return (
    <>
      <QelLoad
        className="quon-layout-macro-col-one"
        load={load}
        maxRetries={3}
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {(details) => (
          <>
            <Totals details={details} isPayHidden={hidesPay(company)} />
            {details.employees && details.employees.length > 0 && (
              <Employees employees={details.employees} isPayHidden={hidesPay(company)} />
            )}
          </>
        )}
      </QelLoad>
      <AskSpecialist
        company={company}
        reasonText={'retirement.payrollHistoryDetails.correct' satisfies Key}
      />
      <div className="qel-step-foot">
        <BackButton />
      </div>
    </>
  );
}

interface PayProps {
  isPayHidden: boolean;
}

/** The totals in the order in which they are shown, by their names in the details. */
const subtotalNames = {
  salaryTotal: 'salary',
  hoursTotal: 'hours',
  preTaxTotal: 'pretax',
  catchUpTotal: 'catchup',
  employerMatchTotal: 'match',
  catchUpMatchTotal: 'catchupMatch',
  loansTotal: 'loan',
  rothTotal: 'roth',
  rothCatchUpTotal: 'rothCatchup',
  profitSharingTotal: 'profitSharing',
  safeHarborTotal: 'safeHarborHEC',
  socSecWagesTotal: 'socSecWages',
} as const;
/** The others are only shown if the payroll has them. */
const alwaysShown: readonly string[] = ['salaryTotal', 'hoursTotal', 'socSecWagesTotal'];

function Totals({ details, isPayHidden }: { details: PayrollDetails } & PayProps) {
  const text = useText<Key>();
  const figureNames = Object.keys(subtotalNames) as (keyof typeof subtotalNames)[];
  const subtotals = figureNames.map((figureName) => {
    const figure = details[figureName];
    const name = subtotalNames[figureName];
    const label = `retirement.payrollHistoryDetails.totals.${name}` satisfies Key;
    const isShown = figure !== undefined || (!isPayHidden && alwaysShown.includes(figureName));
    if (!isShown) return { name, label, value: undefined };
    const isHours = figureName === 'hoursTotal';
    return { name, label, value: isHours ? qelCurrency(figure) || '--' : amountText(figure) };
  });
  return (
    <SubtotalSummary
      title={
        isPayHidden
          ? text('retirement.import.reviewAndSubmit.totalsCard.title')
          : text(
              'retirement.payrollHistoryDetails.totals.title',
              amountText(details.totalWithdrawal),
            )
      }
      subtotals={subtotals}
      autoId={id.TOTALS}
    />
  );
}

/** Shows the part of each employee. Only payrolls that were sent by hand have it. */
function Employees({
  employees,
  isPayHidden,
}: { employees: readonly ImportedEmployee[] } & PayProps) {
  const text = useText<Key>();
  const lastColumns = loanAndTotalColumns(loanColumnCount(employees));
  const entries = useController(() =>
    list<ImportedEmployee>()({
      key: ({ employeeNumber }) => `${employeeNumber}`,
      load: async () => employees,
      columns: isPayHidden ? omit(entryColumns, ['salary', 'contributions']) : entryColumns,
      extraColumns: () => (isPayHidden ? omit(lastColumns, ['total']) : lastColumns),
      sortedBy: 'name',
      size: 10,
    }),
  );
  return (
    <section className="retirement-part">
      <h2>{text('retirement.payrollHistoryDetails.employees')}</h2>
      <QelList
        list={entries}
        label="retirement.payrollHistoryDetails.employees"
        autoId={id.EMPLOYEES}
        narrowRow={(row) => <EntryCard row={row} />}
      />
    </section>
  );
}
