import type { Day } from '@vandrel/core/day';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useId, useLayoutEffect, useRef } from 'react';
import { faultOfRange } from '../criteria';
import type { DateFilterId } from '../records';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';

interface DateFilterInputProps {
  title: string;
  name: string;
  value: Day | undefined;
  testId: string;
  error?: string;
  onChange(day: Day | undefined): void;
}

/**
 * A date that the user picks from a calendar and can't type. The space bar opens the calendar, and
 * Delete clears the date.
 */
function DateFilterInput({
  title,
  name,
  value = '',
  testId,
  error,
  onChange,
}: DateFilterInputProps) {
  const text = useText<Key>();
  const dates = useDates();
  const id = useId();
  const input = useRef<HTMLInputElement>(null);
  useLayoutEffect(() => {
    if (input.current!.value === value) return;
    input.current!.value = value;
    input.current!.dispatchEvent(new Event('change', { bubbles: true }));
  }, [value]);

  const press = (event: KeyboardEvent) => {
    if (['Tab', 'Escape'].includes(event.key) || event.ctrlKey || event.metaKey || event.altKey)
      return;
    event.preventDefault();
    if (event.key === ' ') input.current!.showPicker();
    if (!['Delete', 'Backspace'].includes(event.key)) return;
    input.current!.value = '';
    onChange(undefined);
  };
  const errorId = `${name}.invalid`;
  return (
    <ZrtInputContainer className="qel-field">
      <label slot="label" htmlFor={id}>
        {title}
      </label>
      <span
        slot="start"
        className="psm-date-text"
        data-empty={!value || undefined}
        aria-hidden="true"
      >
        {value ? dates.day(value) : text('psm.selectADate')}
      </span>
      <input
        ref={input}
        id={id}
        type="date"
        name={name}
        defaultValue={value}
        data-testid={testId}
        aria-invalid={Boolean(error)}
        aria-describedby={error && errorId}
        aria-errormessage={error && errorId}
        onChange={({ target }) => onChange(target.value || undefined)}
        onClick={() => input.current!.showPicker()}
        onKeyDown={press}
      />
      {error && (
        <ZrtFormError slot="error" id={errorId}>
          {error}
        </ZrtFormError>
      )}
    </ZrtInputContainer>
  );
}

/** A filter with a first and a last day. Either can be left out. */
export const DateRangeFilter = observer(function DateRangeFilter({ id }: { id: DateFilterId }) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const { criteria, validations = [] } = manager.criteria[id];
  const change = (part: 'startDate' | 'endDate') => (day: Day | undefined) => {
    const { [part]: _former, ...other } = criteria;
    const range = day ? { ...other, [part]: day } : other;
    manager.setSearchCriteria({ [id]: { criteria: range, validations: faultOfRange(range) } });
  };
  const input = (part: 'startDate' | 'endDate') => ({
    title: text(`psm.${part}`),
    name: `${id}.${part}`,
    testId: `vandrel.payroll.statusManager.${id}.${part}`,
    value: criteria[part],
    onChange: change(part),
  });
  return (
    <div className="psm-dates">
      <DateFilterInput {...input('startDate')} />
      <DateFilterInput
        {...input('endDate')}
        error={validations[0] && text(validations[0] as Key)}
      />
    </div>
  );
});
