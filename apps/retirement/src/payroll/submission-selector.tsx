import { type Day, isDay, today } from '@vandrel/core/day';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import { dayText } from '../shared/typed-cell';
import { checkDatesFrom, isLate, isRepeated } from './check-date';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.NEW_PAYROLL_APP.SUBMISSION_SELECTOR;
/** In milliseconds, after which somebody has typed a date to its end. */
const pause = 1000;

export interface SubmissionSelectorProps {
  /** The plan takes contributions from this day on. */
  vndlDeferralStartDate: Day | undefined;
  priorCheckDates: readonly Day[];
  defaultCheckDate?: Day;
  isPEP: boolean;
  /** Empty while there is none, as while somebody types. */
  onCheckDateChange(checkDate: Day, isRepeated: boolean, isLate: boolean): void;
}

/** Asks for the day on which a payroll is paid. */
export function SubmissionSelector(props: SubmissionSelectorProps) {
  const text = useText<Key>();
  const errorId = `${useId()}-error`;
  const { min, max } = checkDatesFrom(today(), props.vndlDeferralStartDate);
  const [typed, setTyped] = useState(() => props.defaultCheckDate ?? [today(), min].sort().at(-1) ?? min);
  const [fault, setFault] = useState<Key>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Whoever is told draws this anew, with another handler.
  const told = useRef(props);
  useLayoutEffect(() => {
    told.current = props;
  });

  const report = (checkDate: Day, judged = checkDate) => {
    const { priorCheckDates, isPEP, onCheckDateChange } = told.current;
    onCheckDateChange(checkDate, isRepeated(priorCheckDates, min, judged), judged !== '' && isLate(judged, isPEP, today()));
  };
  const validate = (date: string) => {
    const isWithin = date >= min && date <= max;
    if (!isDay(date)) {
      setFault('retirement.new.payroll.checkDate.empty.error');
      report('');
    } else {
      setFault(isWithin ? undefined : 'retirement.new.payroll.checkDate.invalid.error');
      report(isWithin ? date : '', date);
    }
  };
  const type = (date: string) => {
    setTyped(date);
    report('');
    clearTimeout(timer.current);
    timer.current = setTimeout(() => validate(date), pause);
  };
  useEffect(() => {
    report(typed);
    return () => clearTimeout(timer.current);
  }, []);

  const name = 'check-date';
  return (
    <FieldFrame
      className="qel-field"
      id={name}
      label="retirement.new.payroll.checkDate.title"
      required
      message={
        fault && (
          <span id={errorId} data-testid={id.CHECK_DATE_ERROR}>
            {text(fault, dayText(min), dayText(max))}
          </span>
        )
      }
    >
      <input
        id={name}
        name={name}
        type="date"
        value={typed}
        min={min}
        max={max}
        required
        aria-invalid={fault !== undefined}
        aria-describedby={fault && errorId}
        data-testid={id.CHECK_DATE_INPUT}
        onChange={({ target }) => type(target.value)}
      />
    </FieldFrame>
  );
}
