import { useText } from '@vandrel/framework/locale';
import { formats } from '@vandrel/quon/formats';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import type { ReactNode } from 'react';
import { isOfLaterYear, type VoidPayPeriod } from './pay-periods';
import type { Key } from './texts/en';

/** Explains what a voided check means for taxes that are already paid. */
const learnMore =
  'https://www.irs.gov/businesses/small-businesses-self-employed/correcting-employment-taxes';

const errorId = 'void-check-date-error';

interface CheckDatePeriodChoiceProps {
  originalPayPeriod: VoidPayPeriod;
  /** Missing while it loads, and if there is none. */
  nextPayPeriod: VoidPayPeriod | undefined;
  selectedPayPeriod: VoidPayPeriod | undefined;
  invalid: boolean;
  onChange(payPeriod: VoidPayPeriod): void;
}

/**
 * Lets the user choose the payroll that subtracts the voided check. This also decides on which date
 * it is subtracted.
 */
export function CheckDatePeriodChoice(props: CheckDatePeriodChoiceProps) {
  const { originalPayPeriod, nextPayPeriod, selectedPayPeriod, invalid, onChange } = props;
  const text = useText<Key>();
  const choose = (value: string) => {
    const chosen = [originalPayPeriod, nextPayPeriod].find((one) => one?.payPeriodId === value);
    if (chosen) onChange(chosen);
  };
  const radio = (payPeriod: VoidPayPeriod, label: Key, description: ReactNode) => {
    const id = `void-check-date-${payPeriod.payPeriodId}`;
    const checkDate = payPeriod.checkDate && formats.date.display(payPeriod.checkDate);
    return (
      <label className="void-period">
        <input
          type="radio"
          name="check_date"
          required
          value={payPeriod.payPeriodId}
          checked={payPeriod.payPeriodId === selectedPayPeriod?.payPeriodId}
          aria-labelledby={`${id}-name`}
          aria-describedby={invalid ? `${id} ${errorId}` : id}
          onChange={({ target }) => choose(target.value)}
        />
        <span>
          <strong id={`${id}-name`}>{[text(label), checkDate].filter(Boolean).join(' ')}</strong>
          <span id={id}>{description}</span>
        </span>
      </label>
    );
  };
  const describeNext = (next: VoidPayPeriod) => {
    const description = text('void.nextCheckDateDescription');
    if (!isOfLaterYear(next, originalPayPeriod)) return description;
    const yearOf = ({ checkDate }: VoidPayPeriod) => `${checkDate?.getFullYear()}`;
    const years = [yearOf(next), yearOf(originalPayPeriod)];
    return `${description} ${text('void.nextCheckDateOfLaterYear', ...years)}`;
  };
  return (
    <fieldset className="void-periods">
      <legend>{text('void.nextCheckDatePrompt')}</legend>
      {nextPayPeriod &&
        radio(nextPayPeriod, 'void.nextCheckDateChoice', describeNext(nextPayPeriod))}
      {radio(
        originalPayPeriod,
        'void.originalCheckDateChoice',
        <>
          {text('void.originalCheckDateDescription')}{' '}
          <a href={learnMore} target="_blank" rel="noopener noreferrer">
            {text('void.learnMore')}
          </a>
        </>,
      )}
      {invalid && <ZrtFormError id={errorId}>{text('void.checkDateMissing')}</ZrtFormError>}
    </fieldset>
  );
}
