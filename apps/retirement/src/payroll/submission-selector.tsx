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
const pause = 1000;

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
  const [typed, setTyped] = useState(
    () => props.defaultCheckDate ?? [today(), min].sort().at(-1) ?? min,
  );
  const [fault, setFault] = useState<Key>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // The parent passes a new function with each render. The ref keeps the latest one, so that the
  // effect doesn't run again.
  const told = useRef(props);
  useLayoutEffect(() => {
    told.current = props;
  });

  const report = (checkDate: Day, judged = checkDate) => {
    const { priorCheckDates, isPEP, onCheckDateChange } = told.current;
    onCheckDateChange(
      checkDate,
      isRepeated(priorCheckDates, min, judged),
      judged !== '' && isLate(judged, isPEP, today()),
    );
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
