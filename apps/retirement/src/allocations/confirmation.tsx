import { useText } from '@vandrel/framework/locale';
import { useEffect } from 'react';
import { retirementApps } from '../shared/codes';
import type { Allocation, SubmittedAllocation } from '../shared/contribution-records';
import { SentConfirmation } from '../shared/sent-confirmation';
import { dayText } from '../shared/typed-cell';
import { ids } from './ids';
import { isPaidByForfeitures } from './rows';
import type { Key } from './texts/en';

interface ConfirmationProps {
  submitted: SubmittedAllocation;
  allocation: Allocation | undefined;
  /** Called when the user leaves the confirmation. */
  onRead(): void;
}

export function Confirmation({
  submitted: { confirmationNumber, achDate },
  allocation,
  onRead,
}: ConfirmationProps) {
  const text = useText<Key>();
  useEffect(() => onRead, [onRead]);
  const isDebited = !allocation || !isPaidByForfeitures(allocation);
  const debitDay = achDate && text('retirement.make.sentDay', dayText(achDate));
  const debit = isDebited ? debitDay : text('retirement.contribution.forfeitedText');
  return (
    <SentConfirmation
      title={text('retirement.make.sent')}
      text={
        <>
          {debit && `${debit} `}
          {confirmationNumber && text('retirement.make.sentNumber', confirmationNumber)}
        </>
      }
      back={{ text: 'retirement.erContributions.back', app: retirementApps.contributions }}
      testId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CHOOSE_CONTRIBUTION.CONFIRMATION}
    />
  );
}
