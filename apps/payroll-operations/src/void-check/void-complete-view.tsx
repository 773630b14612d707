import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { checkAmount } from './check-amount';
import type { Key } from './texts/en';
import {
  type CheckType,
  isFromCheck,
  type VoidedCheck,
  type VoidSource,
} from './void-check-controller';

interface VoidCompleteViewProps {
  checkType: CheckType;
  /** True for a Solvetta check that hasn't been cashed. */
  isOutstandingSolvetta: boolean;
  source: VoidSource | undefined;
  voided: VoidedCheck;
  returnAction(): void;
  testId: string;
  /** Further buttons. */
  children?: ReactNode;
}

export function VoidCompleteView(props: VoidCompleteViewProps) {
  const { checkType, isOutstandingSolvetta, source, voided, returnAction, testId, children } =
    props;
  const text = useText<Key>();
  const place = useRef<HTMLElementTagNameMap['quon-illustrated-message']>(null);
  // The button that was pressed is gone, so the focus moves here.
  useLayoutEffect(() => place.current?.focus(), []);
  const idOf = (part: string) => `${testId}.voidComplete.${part}`;
  const isDeposit = checkType === 'DIRECT_DEPOSIT';
  const note = isOutstandingSolvetta
    ? 'void.voidCompleteSolvettaNotes'
    : 'void.voidCompleteSolvettaNonOutstandingNotes';
  const description = isDeposit
    ? 'void.voidCompleteDescriptionDirectDeposit'
    : isOutstandingSolvetta && 'void.voidCompleteDescriptionSolvetta';
  return (
    <QuonIllustratedMessage
      ref={place}
      tabIndex={-1}
      className="void-complete"
      data-testid={`${idOf('message')}.${checkType}`}
    >
      <span slot="top" data-testid={idOf('illustration')}>
        <QelIcon name="notification-checked" />
      </span>
      <div slot="caption" data-testid={idOf('caption')}>
        {text(
          isDeposit
            ? 'void.voidCompleteMessageDirectDeposit'
            : 'void.voidCompleteMessageRegularOrSolvetta',
        )}
        <VoidedCheckSummary voided={voided} />
        {checkType === 'SOLVETTA' && <p data-testid={idOf('notes')}>{text(note)}</p>}
      </div>
      {description && (
        <div slot="description" data-testid={idOf('description')}>
          {text(description)}
        </div>
      )}
      <div className="void-actions">
        {children}
        <span data-testid={idOf('return')}>
          <QelButton
            kind="primary"
            text={
              isFromCheck(source)
                ? 'void.voidCompleteReturnCheckDrawer'
                : 'void.voidCompleteReturnPayrollCenter'
            }
            onClick={returnAction}
          />
        </span>
      </div>
    </QuonIllustratedMessage>
  );
}

/**
 * Shows whose check it was, its amount, and the payroll that subtracts it. Only for checks that
 * weren't deposited, it adds how to pay the payee again.
 */
function VoidedCheckSummary({ voided }: { voided: VoidedCheck }) {
  const text = useText<Key>();
  const dates = useDates();
  const { payee, check, payPeriod } = voided;
  const { checkNbr, checkDate } = check;
  const amount = checkAmount(check);
  const facts = [
    text('void.summary', payee.name, dates.day(checkDate) || '–'),
    checkNbr && text('void.number', checkNbr),
    amount,
  ];
  return (
    <>
      <p>{facts.filter(Boolean).join(' · ')}</p>
      <p>
        {text('void.comesOff', dates.day(payPeriod.checkDate) || '–')}{' '}
        {!check.isDD && text('void.payAnew')}
      </p>
    </>
  );
}
