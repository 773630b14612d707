import { useText } from '@vandrel/framework/locale';
import { useEffect } from 'react';
import { retirementApps } from '../shared/codes';
import type { SubmittedAllocation } from '../shared/contribution-records';
import { Sent } from '../shared/sent';
import { dayText } from '../shared/typed-cell';
import { ids } from './ids';
import type { Key } from './texts/en';

interface ConfirmationProps {
  submitted: SubmittedAllocation;
  /** Somebody has seen it, and gone on. */
  onRead(): void;
}

export function Confirmation({ submitted: { confirmationNumber, achDate }, onRead }: ConfirmationProps) {
  const text = useText<Key>();
  useEffect(() => onRead, [onRead]);
  return (
    <Sent
      title={text('retirement.make.sent')}
      text={
        <>
          {achDate && `${text('retirement.make.sentDay', dayText(achDate))} `}
          {confirmationNumber && text('retirement.make.sentNumber', confirmationNumber)}
        </>
      }
      back={{ text: 'retirement.erContributions.back' satisfies Key, app: retirementApps.contributions }}
      testId={ids.PLAN_INFO.ER_CONTRIBUTIONS.CHOOSE_CONTRIBUTION.CONFIRMATION}
    />
  );
}
