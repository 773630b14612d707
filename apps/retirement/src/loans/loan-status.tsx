import { useText } from '@vandrel/framework/locale';
import type { Loan } from '../shared/account-records';
import { TypedCell } from '../shared/typed-cell';
import { loanLooks, loanState, loanTexts } from './loans';
import type { Key } from './texts/en';

/** Shows the status of a loan, and whether payments are late. */
export function LoanStatus({ loan }: { loan: Loan }) {
  const text = useText<Key>();
  const state = loanState(loan) as keyof typeof loanTexts;
  const textKey = loanTexts[state];
  return (
    <TypedCell type="statusCell" value={textKey && text(textKey)} variant={loanLooks[state]} />
  );
}
