import './figure-field.css';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { announce } from '@vandrel/zarnet/announcer';
import {
  createContext,
  type KeyboardEvent,
  type ReactNode,
  useContext,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';

/**
 * A message about the record that contains several fields. The fields refer to it as their
 * description, and it is announced when a field changes.
 */
export interface FieldNote {
  /** The ids of the elements with the message. */
  ids: string;
  text: string;
}
export const FieldNoteContext = createContext<FieldNote | undefined>(undefined);

export interface FigureFieldProps {
  /** The name of the figure in its record. It is used to find the field. */
  name: string;
  label: string;
  /** The record that the figure belongs to, such as an earning, a tax or a vendor. */
  about: string;
  /** The formatted value. */
  value: string;
  /**
   * The value that was entered. Missing if the displayed value is calculated. If it is set, Escape
   * undoes what is being typed.
   */
  entry?: string;
  /** The typed text, while it isn't valid. */
  faultyText?: string;
  fault?: ReactNode;
  readOnly?: boolean;
  autoFocus?: boolean;
  autoId?: string;
  labelAutoId?: string;
  onChange(text: string): void;
  onFocus?(): void;
  onLeave?(): void;
}

/** Returns the name of the payee that the field belongs to. */
function payeeNameOf(field: Element): string {
  const id = field.closest('fieldset')?.getAttribute('aria-labelledby');
  return (id && document.getElementById(id)?.textContent) || '';
}

/**
 * A field for a figure. It shows the text as typed, and formats it when the user leaves the field.
 */
export function FigureField(props: FigureFieldProps) {
  const {
    name,
    label,
    about,
    value,
    entry,
    faultyText,
    fault,
    readOnly,
    autoFocus,
    autoId,
    labelAutoId,
    onChange,
    onFocus,
    onLeave,
  } = props;
  const id = useId();
  const note = useContext(FieldNoteContext);
  const [typed, setTyped] = useState<string>();
  // The error is hidden while the user types, because an unfinished number isn't wrong yet.
  const shownFault = typed === undefined ? fault : undefined;
  const entryBefore = useRef(entry);
  const change = (field: HTMLInputElement) => {
    if (typed === undefined) entryBefore.current = entry;
    setTyped(field === document.activeElement ? field.value : undefined);
    onChange(field.value);
  };
  const pressKey = (event: KeyboardEvent<HTMLInputElement>) => {
    const isSaving = event.key === 's' && (event.ctrlKey || event.metaKey);
    const isUndone = event.key === 'Escape' && entryBefore.current !== undefined;
    if (typed === undefined || !(isSaving || isUndone)) return;
    if (isUndone) event.preventDefault();
    flushSync(() => {
      setTyped(undefined);
      if (isUndone) onChange(entryBefore.current!);
    });
    // Selects the text, so that typing replaces it, as it does after entering the field.
    event.currentTarget.select();
  };
  /**
   * Announces the error to screen readers. The focus is already in the next field, so it would not
   * be read otherwise.
   */
  const announceFault = (payee?: string) => {
    const faultText = typeof fault === 'string' ? fault : note?.text;
    if (typed === undefined || !faultText) return;
    announce([payee, about, label, faultText].filter(Boolean).join(': '));
  };
  const leave = (field: HTMLInputElement) => {
    setTyped(undefined);
    announceFault(payeeNameOf(field));
    onLeave?.();
  };
  // In the spreadsheet, the field is removed when the user leaves it, so there is no `blur` event.
  const announceOnRemoval = useEffectEvent(() => announceFault());
  useEffect(() => () => announceOnRemoval(), []);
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
        onKeyDown={pressKey}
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
