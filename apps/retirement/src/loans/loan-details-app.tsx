import './loans.css';
import { useController } from '@vandrel/framework/controller';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import { Opening } from '../shared/opening';
import { RetirementPageFrame } from '../shared/page-frame';
import { ChosenOne, type LoanContext } from './chosen-one';
import { LoanSummary } from './loan-summary';
import { loansOf } from './loans';
import { Schedule } from './schedule';
import type { Key } from './texts/en';

/** One loan: its terms, and each of its payments. */
export const LoanDetailsApp = observer(function LoanDetailsApp() {
  const text = useText<Key>();
  const { entry } = useController(() => new Opening<LoanContext>('retirement.loan'));
  const title = entry?.order ? text('retirement.breadcrumb.loanDetails.label', entry.order) : undefined;
  return (
    <RetirementPageFrame rel={rels.employeeLoans} title={title} step={title}>
      {({ employee }) =>
        entry && (
          <ChosenOne
            key={entry.order}
            employee={employee!}
            owner={entry.employeeNumber}
            find={async () => (await loansOf(employee!)).pastLoans?.find(({ order }) => order === entry.order)}
            all={retirementApps.loans}
          >
            {(loan) => (
              <>
                <LoanSummary loan={loan} />
                <Schedule loan={loan} />
              </>
            )}
          </ChosenOne>
        )
      }
    </RetirementPageFrame>
  );
});
