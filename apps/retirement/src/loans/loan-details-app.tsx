import './loans.css';
import { useController } from '@vandrel/framework/controller';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import { KeptPageContext } from '../shared/kept-page-context';
import { RetirementPageFrame } from '../shared/page-frame';
import { LoanSummary } from './loan-summary';
import { loadLoans } from './loans';
import { type LoanPageContext, OwnedRecord } from './owned-record';
import { Schedule } from './schedule';
import type { Key } from './texts/en';

/** The page of one loan, with its terms and payments. */
export const LoanDetailsApp = observer(function LoanDetailsApp() {
  const text = useText<Key>();
  const { pageContext } = useController(
    () => new KeptPageContext<LoanPageContext>('retirement.loan'),
  );
  const title = pageContext?.order
    ? text('retirement.breadcrumb.loanDetails.label', pageContext.order)
    : undefined;
  return (
    <RetirementPageFrame rel={rels.employeeLoans} title={title} step={title}>
      {({ employee }) =>
        pageContext && (
          <OwnedRecord
            key={pageContext.order}
            employee={employee!}
            ownerNumber={pageContext.employeeNumber}
            find={async () => {
              const { pastLoans } = await loadLoans(employee!);
              return pastLoans?.find(({ order }) => order === pageContext.order);
            }}
            listPageId={retirementApps.loans}
          >
            {(loan) => (
              <>
                <LoanSummary loan={loan} />
                <Schedule loan={loan} />
              </>
            )}
          </OwnedRecord>
        )
      }
    </RetirementPageFrame>
  );
});
