import { type FocusEvent, useRef, useState } from 'react';
import { i10n } from '../i10n/i10n';
import { displayTime, parseTimeInput } from '../time-input/time-input';
import { AiField, useFieldId, useRecommendationState } from './ai-field';

export { AiSparksIconSm } from './ai-sparks-icon';

const en = { select: 'Select...' };
const es: typeof en = { select: 'Seleccionar...' };
const text = i10n<keyof typeof en>({ en, es });

interface AiControlProps {
  label: string;
  tooltipText?: string;
  id?: string;
}

export interface AiInputProps extends AiControlProps {
  aiRecommendedValue?: string;
  /** The name of the field. By default, its id. */
  name?: string;
  /** The user can't type text that doesn't match this pattern. */
  valuePattern?: RegExp;
  onChange?(value: string): void;
  error?: string;
  showDollarSign?: boolean;
}

/** A text field that starts with a recommended value. It shows a dollar sign by default. */
export function AiInput({
  aiRecommendedValue = '',
  valuePattern,
  onChange,
  error,
  showDollarSign = true,
  ...props
}: AiInputProps) {
  const id = useFieldId('ai-input-', props.id);
  const [value, setValue] = useState(aiRecommendedValue);
  const { treatment, enter, leave } = useRecommendationState(
    aiRecommendedValue !== '',
    (left) => aiRecommendedValue !== '' && left === aiRecommendedValue,
  );

  const change = (typed: string) => {
    if (valuePattern && typed.search(valuePattern) < 0) return;
    setValue(typed);
    onChange?.(typed);
  };
  return (
    <AiField
      id={id}
      label={props.label}
      treatment={treatment}
      tooltipText={props.tooltipText}
      error={error}
    >
      {showDollarSign && (
        <svg zrt-glyph="" slot="start" aria-hidden="true">
          <use href="#zarnet-g-glyph-data-money-usdollar" />
        </svg>
      )}
      <input
        type="text"
        id={id}
        name={props.name ?? id}
        value={value}
        aria-invalid={error ? true : undefined}
        aria-describedby={error && `${id}-error`}
        aria-errormessage={error && `${id}-error`}
        onChange={({ target }) => change(target.value)}
        onFocus={enter}
        onBlur={() => leave(value)}
      />
    </AiField>
  );
}

export interface AiSelectInputProps extends AiControlProps {
  options: readonly { value: string; label: string }[];
  /** The recommended value. */
  defaultValue?: string;
  name?: string;
}

/**
 * A drop-down list that starts with the recommended option. The surrounding form reads its value.
 */
export function AiSelectInput({ options, defaultValue = '', ...props }: AiSelectInputProps) {
  const id = useFieldId('ai-select-', props.id);
  const [value, setValue] = useState(defaultValue);
  const { treatment, enter, leave } = useRecommendationState(
    defaultValue !== '',
    (left) => defaultValue !== '' && left === defaultValue,
  );

  const select = useRef<HTMLSelectElement>(null);
  /**
   * Returns whether the event comes from the field. The list that the container opens belongs to
   * the field, but the AI icon next to it doesn't.
   */
  const isField = (target: EventTarget | null, { currentTarget }: FocusEvent) =>
    target === select.current || target === currentTarget;
  return (
    <AiField
      id={id}
      label={props.label}
      treatment={treatment}
      tooltipText={props.tooltipText}
      onFocus={(event) => {
        if (isField(event.target, event)) enter();
      }}
      onBlur={(event) => {
        const hasLeft = isField(event.target, event) && !isField(event.relatedTarget, event);
        if (hasLeft) leave(select.current!.value);
      }}
    >
      <select
        ref={select}
        id={id}
        name={props.name ?? id}
        value={value}
        onChange={({ target }) => setValue(target.value)}
      >
        <option value="">{text('select')}</option>
        {options.map((option) => (
          <option key={option.value} value={option.value}>
            {option.label}
          </option>
        ))}
      </select>
    </AiField>
  );
}

export interface AiTimeInputProps extends AiControlProps {
  /** A time such as "17:30". */
  aiRecommendedValue?: string;
  onChange?(time: string): void;
  /** The person or system that provided the time, if it isn't a recommendation. */
  providerName?: string;
  isAiSuggested?: boolean;
}

/**
 * A time field that starts with a recommended time. Invalid input is replaced by the last valid
 * time.
 */
export function AiTimeInput({
  aiRecommendedValue,
  onChange,
  providerName,
  isAiSuggested = true,
  ...props
}: AiTimeInputProps) {
  const id = useFieldId('ai-time-', props.id);
  const [typed, setTyped] = useState(displayTime(aiRecommendedValue));
  const lastValid = useRef(aiRecommendedValue);
  const isSuggestion = isAiSuggested && !providerName;
  const { treatment, enter, leave } = useRecommendationState(
    isSuggestion,
    (left) => isSuggestion && left === aiRecommendedValue,
  );

  const finish = () => {
    const time = parseTimeInput(typed);
    if (time) lastValid.current = time;
    setTyped(displayTime(lastValid.current));
    leave(lastValid.current ?? '');
    if (time) onChange?.(time);
  };
  return (
    <AiField
      id={id}
      label={props.label}
      treatment={treatment}
      tooltipText={isSuggestion && (props.tooltipText || displayTime(aiRecommendedValue))}
    >
      <input
        type="text"
        inputMode="numeric"
        id={id}
        placeholder="9:00 AM"
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onFocus={enter}
        onBlur={finish}
      />
    </AiField>
  );
}
