import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { useRef, useState } from 'react';
import type { Loan } from '../shared/account-records';
import { amountText, slashedDayText } from '../shared/typed-cell';
import { ids } from './ids';
import { LoanStatus } from './loan-status';
import type { Key } from './texts/en';

const nothing = '--';

/**
 * Shows the terms of a loan, and how much is paid back. It is collapsed on phones, so that the
 * payments below are visible.
 */
export function LoanSummary({ loan }: { loan: Loan }) {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place);
  const [isOpen, setIsOpen] = useState<boolean>();
  const { order, nextPaymentDate, totalPayments, paymentsLeft, interestRate, paymentFrequency } =
    loan;
  const isPartPaid = totalPayments !== undefined && paymentsLeft !== undefined;
  return (
    <div ref={place}>
      <QelCard
        autoId={ids.LOAN_DETAILS.SUMMARY}
        header={text('retirement.loanDetails.header.title', order)}
        description={
          nextPaymentDate &&
          text('retirement.loanDetails.header.subtitle', slashedDayText(nextPaymentDate))
        }
        headerActions={<LoanStatus loan={loan} />}
        collapsible
        open={isOpen ?? !isNarrow}
        onToggle={setIsOpen}
      >
        <div className="retirement-terms">
          <Facts>
            <Fact label="retirement.loan.paymentAmount">{amountText(loan.paymentAmount)}</Fact>
            <Fact label="retirement.loan.frequency">
              {paymentFrequency ? codeText('retirement.payFrequency.', paymentFrequency) : nothing}
            </Fact>
            <Fact label="retirement.loan.method">{methodOf(loan, text)}</Fact>
            <Fact label="retirement.loan.paid">
              {isPartPaid ? totalPayments - paymentsLeft : nothing}
            </Fact>
            <Fact label="retirement.loan.payments">{totalPayments ?? nothing}</Fact>
            <Fact label="retirement.loan.finalAmount">
              {amountText(loan.oldEstimatedFinalAmount ?? loan.estimatedFinalAmount)}
            </Fact>
          </Facts>
          <Facts>
            <Fact label="retirement.loan.borrowed">
              {amountText(loan.oldOriginalBalance ?? loan.originalBalance)}
            </Fact>
            <Fact label="retirement.loan.rate">
              {interestRate === undefined ? nothing : `${interestRate}%`}
            </Fact>
            <Fact label="retirement.loan.interest">
              {amountText(loan.oldTotalInterest ?? loan.totalInterest)}
            </Fact>
            <Fact label="retirement.loan.payoff">{amountText(loan.payoffAmount)}</Fact>
            <Fact label="retirement.loan.issued">
              {slashedDayText(loan.oldIssueDate || loan.issueDate)}
            </Fact>
            <Fact label="retirement.loan.ends">
              {slashedDayText(loan.endDate || loan.expectedPayoffDate)}
            </Fact>
          </Facts>
        </div>
      </QelCard>
    </div>
  );
}

function methodOf(
  { repaymentMethod, collectionsBankAccount }: Loan,
  text: (key: Key) => string,
): string {
  if (repaymentMethod === 'payroll') return text('retirement.loan.payroll');
  return (repaymentMethod === 'ach' && collectionsBankAccount?.accountDisplayName) || nothing;
}
