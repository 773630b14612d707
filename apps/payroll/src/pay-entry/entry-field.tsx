import { useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { useId, useState } from 'react';
import type { FaultyEntry } from '../model/edited-record';
import { limitsOf } from '../model/figures';
import type { LineEntry } from './columns';
import type { Key } from './texts/en';

export interface EntryFieldProps {
  name: LineEntry | 'amount';
  /** What the figure belongs to: the earning, or the vendor. */
  about: string;
  value: string;
  fault: FaultyEntry | undefined;
  onEnter(text: string): void;
  onFocus?(): void;
}

/** Shows what somebody types as they type it, and the figure in its usual form once they have gone on. */
export function EntryField({ name, about, value, fault, onEnter, onFocus }: EntryFieldProps) {
  const text = useText<Key>();
  const id = useId();
  const [typed, setTyped] = useState<string>();
  const label = text(`payroll.entry.${name}`);
  // Not while somebody is typing: half a figure is no mistake yet.
  const shownFault = typed === undefined ? fault : undefined;
  const change = (field: HTMLInputElement) => {
    setTyped(field === document.activeElement ? field.value : undefined);
    onEnter(field.value);
  };
  return (
    <span className="payroll-field">
      <label htmlFor={id}>{label}</label>
      <input
        id={id}
        data-entry={name}
        type="text"
        inputMode="decimal"
        enterKeyHint="next"
        autoComplete="off"
        aria-label={`${about}: ${label}`}
        aria-invalid={shownFault !== undefined}
        aria-describedby={shownFault && `${id}-fault`}
        value={typed ?? fault?.text ?? value}
        onChange={({ target }) => change(target)}
        onFocus={onFocus}
        onBlur={() => setTyped(undefined)}
      />
      {shownFault && (
        <span id={`${id}-fault`} className="payroll-fault">
          {shownFault.fault === 'number'
            ? text(`payroll.entry.fault.${name}`)
            : text(`payroll.entry.fault.${shownFault.fault}`, figureText(limitsOf(name)[shownFault.fault === 'minValue' ? 'min' : 'max']))}
        </span>
      )}
    </span>
  );
}
