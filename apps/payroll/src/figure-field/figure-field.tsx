import './figure-field.css';
import { type ReactNode, useId, useState } from 'react';

export interface FigureFieldProps {
  /** Which of the entries it is, for those who look for a field. */
  name: string;
  label: string;
  /** What the figure belongs to: the earning, the tax, the vendor. */
  about: string;
  /** In its usual form. */
  value: string;
  /** What was typed, while it cannot be taken. */
  faultyText?: string;
  /** What is wrong with it. */
  fault?: ReactNode;
  readOnly?: boolean;
  autoFocus?: boolean;
  autoId?: string;
  onEnter(text: string): void;
  onFocus?(): void;
  onLeave?(): void;
}

/** Shows what somebody types as they type it, and the figure in its usual form once they have gone on. */
export function FigureField(props: FigureFieldProps) {
  const { name, label, about, value, faultyText, fault, readOnly, autoFocus, autoId, onEnter, onFocus, onLeave } = props;
  const id = useId();
  const [typed, setTyped] = useState<string>();
  // Not while somebody is typing: half a figure is no mistake yet.
  const shownFault = typed === undefined ? fault : undefined;
  const change = (field: HTMLInputElement) => {
    setTyped(field === document.activeElement ? field.value : undefined);
    onEnter(field.value);
  };
  const leave = () => {
    setTyped(undefined);
    onLeave?.();
  };
  return (
    <span className="payroll-field">
      <label htmlFor={id}>{label}</label>
      <input
        id={id}
        data-entry={name}
        data-vndlautoid={autoId}
        type="text"
        inputMode="decimal"
        enterKeyHint="next"
        autoComplete="off"
        // biome-ignore lint/a11y/noAutofocus: it has just been asked for.
        autoFocus={autoFocus}
        readOnly={readOnly}
        aria-label={`${about}: ${label}`}
        aria-invalid={shownFault !== undefined}
        aria-describedby={shownFault ? `${id}-fault` : undefined}
        value={typed ?? faultyText ?? value}
        onChange={({ target }) => change(target)}
        onFocus={onFocus}
        onBlur={leave}
      />
      {shownFault && (
        <span id={`${id}-fault`} className="payroll-fault">
          {shownFault}
        </span>
      )}
    </span>
  );
}
