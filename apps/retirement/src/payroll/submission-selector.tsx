import { type Day, isDay, today } from '@vandrel/core/day';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react';
import { dayText } from '../shared/typed-cell';
import { checkDatesFrom, isLate, isRepeated } from './check-date';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.NEW_PAYROLL_APP.SUBMISSION_SELECTOR;
/** How long to wait after the last key before a date is checked, in milliseconds. */
const typingPause = 1000;

const laterDay = (one: Day, other: Day): Day => (one > other ? one : other);

export interface SubmissionSelectorProps {
  /** The first day from which the plan accepts contributions. */
  vndlDeferralStartDate: Day | undefined;
  priorCheckDates: readonly Day[];
  defaultCheckDate?: Day;
  isPEP: boolean;
  /** Called with an empty date while the user types, and if there is no valid date. */
  onCheckDateChange(checkDate: Day, isRepeated: boolean, isLate: boolean): void;
}

/** The field for the check date of a payroll. */
export function SubmissionSelector(props: SubmissionSelectorProps) {
  const text = useText<Key>();
  const errorId = `${useId()}-error`;
  const { min, max } = checkDatesFrom(today(), props.vndlDeferralStartDate);
  const [entered, setEntered] = useState(() => props.defaultCheckDate ?? laterDay(today(), min));
  const [fault, setFault] = useState<Key>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The parent passes a new function with each render. The ref keeps the latest one, so that the
  // effect doesn't run again.
  const latestProps = useRef(props);
  useLayoutEffect(() => {
    latestProps.current = props;
  });

  /** Warnings are also reported for a date that can't be used. Then `checkDate` is empty. */
  const report = (checkDate: Day, enteredDate = checkDate) => {
    const { priorCheckDates, isPEP, onCheckDateChange } = latestProps.current;
    onCheckDateChange(
      checkDate,
      isRepeated(enteredDate, priorCheckDates, min),
      enteredDate !== '' && isLate(enteredDate, { isPEP, today: today() }),
    );
  };
  const validate = (date: string) => {
    if (!isDay(date)) {
      setFault('retirement.new.payroll.checkDate.empty.error');
      report('');
      return;
    }
    const isAllowed = date >= min && date <= max;
    setFault(isAllowed ? undefined : 'retirement.new.payroll.checkDate.invalid.error');
    report(isAllowed ? date : '', date);
  };
  const enter = (date: string) => {
    setEntered(date);
    report('');
    clearTimeout(timer.current);
    timer.current = setTimeout(() => validate(date), typingPause);
  };
  useEffect(() => {
    report(entered);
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
        value={entered}
        min={min}
        max={max}
        required
        aria-invalid={fault !== undefined}
        aria-describedby={fault && errorId}
        data-testid={id.CHECK_DATE_INPUT}
        onChange={({ target }) => enter(target.value)}
      />
    </FieldFrame>
  );
}
