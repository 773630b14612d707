import './figure-field.css';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { announce } from '@vandrel/zarnet/announcer';
import { createContext, type KeyboardEvent, type ReactNode, useContext, useEffect, useEffectEvent, useId, useRef, useState } from 'react';
import { flushSync } from 'react-dom';

/** What there is to say of everything that the fields within belong to: they are described by it, and whoever changes one hears it. */
export interface FieldNote {
  /** Of the elements in which it stands. */
  ids: string;
  text: string;
}
export const FieldNoteContext = createContext<FieldNote | undefined>(undefined);

export interface FigureFieldProps {
  /** Which of the entries it is, for those who look for a field. */
  name: string;
  label: string;
  /** What the figure belongs to: the earning, the tax, the vendor. */
  about: string;
  /** In its usual form. */
  value: string;
  /** What has been entered itself: nothing while the figure is worked out. With it, Escape takes back what is being typed. */
  entry?: string;
  /** What was typed, while it cannot be taken. */
  faultyText?: string;
  /** What is wrong with it. */
  fault?: ReactNode;
  readOnly?: boolean;
  autoFocus?: boolean;
  autoId?: string;
  labelAutoId?: string;
  onChange(text: string): void;
  onFocus?(): void;
  onLeave?(): void;
}

/** Of the payee whose field it is. */
function nameAround(field: Element): string {
  const id = field.closest('fieldset')?.getAttribute('aria-labelledby');
  return (id && document.getElementById(id)?.textContent) || '';
}

/** Shows what somebody types as they type it, and the figure in its usual form once they have gone on. */
export function FigureField(props: FigureFieldProps) {
  const { name, label, about, value, entry, faultyText, fault, readOnly, autoFocus, autoId, labelAutoId, onChange, onFocus, onLeave } =
    props;
  const id = useId();
  const note = useContext(FieldNoteContext);
  const [typed, setTyped] = useState<string>();
  // Not while somebody is typing: half a figure is no mistake yet.
  const shownFault = typed === undefined ? fault : undefined;
  const before = useRef(entry);
  const change = (field: HTMLInputElement) => {
    if (typed === undefined) before.current = entry;
    setTyped(field === document.activeElement ? field.value : undefined);
    onChange(field.value);
  };
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    const isSaving = event.key === 's' && (event.ctrlKey || event.metaKey);
    const isTakenBack = event.key === 'Escape' && before.current !== undefined;
    if (typed === undefined || !(isSaving || isTakenBack)) return;
    if (isTakenBack) event.preventDefault();
    flushSync(() => {
      setTyped(undefined);
      if (isTakenBack) onChange(before.current!);
    });
    // What is typed now replaces the figure, as where somebody has just come to it.
    event.currentTarget.select();
  };
  /** The focus is in the next field already: nobody would hear of it. */
  const sayFault = (payee?: string) => {
    const said = typeof fault === 'string' ? fault : note?.text;
    if (typed !== undefined && said) announce([payee, about, label, said].filter(Boolean).join(': '));
  };
  const leave = (field: HTMLInputElement) => {
    setTyped(undefined);
    sayFault(nameAround(field));
    onLeave?.();
  };
  // In a spreadsheet it goes with whoever leaves it, which is no `blur`.
  const go = useEffectEvent(() => sayFault());
  useEffect(() => () => go(), []);
  return (
    <span className="payroll-field">
      <label htmlFor={id} data-vndlautoid={labelAutoId}>
        {label}
      </label>
      <FigureInput
        id={id}
        data-entry={name}
        data-vndlautoid={autoId}
        enterKeyHint="next"
        autoFocus={autoFocus}
        readOnly={readOnly}
        aria-label={`${about}: ${label}`}
        aria-invalid={shownFault !== undefined}
        aria-describedby={shownFault ? `${id}-fault` : note?.ids}
        value={typed ?? faultyText ?? value}
        onChange={({ target }) => change(target)}
        onKeyDown={press}
        onFocus={onFocus}
        onBlur={({ target }) => leave(target)}
      />
      {shownFault && (
        <span id={`${id}-fault`} className="payroll-fault">
          {shownFault}
        </span>
      )}
    </span>
  );
}
