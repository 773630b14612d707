import './field.css';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type ChangeEvent, type HTMLInputTypeAttribute, type ReactNode, useContext, useId, useLayoutEffect, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { FormIdContext } from './form';
import { type KitProps, outerProps } from './kit-props';

export interface QelFieldProps extends Omit<KitProps, 'children'> {
  /** Of the control in its form. */
  name: string;
  /** A key or a ready text, as is the error. */
  label: string;
  required?: boolean;
  /** What to enter. It shows once somebody has left the control without it, or has tried to send the form. */
  error?: string;
  /** What is entered can't be sent, for a reason that browsers don't know. */
  isWrong?: boolean;
  /** `edit.field('phone')` of an `EditDrawer` brings name, value and `onChange`. Without them the page holds the value. */
  value?: string | null;
  onChange?(value: string): void;
  disabled?: boolean;
  /** Of its input; "date" takes and gives "2026-12-31". */
  type?: HTMLInputTypeAttribute;
  /** For a longer text. */
  rows?: number;
  /** For one of a few: each value with its text, a key or a ready one. */
  options?: readonly (readonly [value: string | number, text: string])[];
  /** What such a list says while nothing is chosen. */
  empty?: string;
  /** Of its parts, for tests and automation. */
  partId?(part: FieldPart): string | undefined;
  /** Draws another control, which takes these. */
  children?(control: ControlProps): ReactNode;
}
export type FieldPart = 'label' | 'id' | 'option' | 'error';

export interface ControlProps {
  id: string;
  name: string;
  required?: boolean;
  disabled?: boolean;
  'aria-invalid': boolean;
  'aria-describedby'?: string;
  /** The browser would keep what is written of people, and offer it to its next user. What somebody writes of themselves may say otherwise. */
  autoComplete: string;
  value?: string;
  onChange?(event: ChangeEvent<HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement>): void;
}

/**
 * One field of a `QelForm`: its label, its control, and what is wrong with it.
 *
 *     <QelField {...edit.field('title')} label="tasks.title" required error="tasks.titleMissing" />
 *     <QelField {...edit.field('list')} label="tasks.list" empty="tasks.noList" options={lists.map(({ id, name }) => [id, name])} />
 */
export const QelField = observer(function QelField(props: QelFieldProps) {
  const { name, label, required, disabled, error, isWrong, value, onChange, type, rows, options, empty, partId, children, ...outer } =
    props;
  const id = useId();
  useLayoutEffect(() => {
    if (isWrong !== undefined) (document.getElementById(id) as HTMLInputElement | null)?.setCustomValidity(isWrong ? 'wrong' : '');
  });
  const fault = useFieldFault(name, error);
  const message = fault.isWrong && fault.words && (
    <span className="qel-field-fault">
      <Phrase text={fault.words} />
    </span>
  );
  const control: ControlProps = {
    id,
    name,
    required,
    disabled,
    'aria-invalid': fault.isWrong,
    'aria-describedby': message ? `${id}-error` : undefined,
    autoComplete: 'off',
    ...(onChange && { value: value ?? '', onChange: ({ target }) => onChange(target.value) }),
    ...(partId && autoIdProps(partId('id'))),
  };
  const usual = () => {
    if (options) return <Options options={options} empty={empty} optionId={partId?.('option')} control={control} />;
    if (rows) return <textarea {...control} rows={rows} />;
    // Whoever types a year with two digits means none of the first century.
    if (type === 'date') return <input {...control} type="date" min="1000-01-01" max="9999-12-31" />;
    // Browsers take an address without a dot, which no service does.
    return <input {...control} type={type} pattern={type === 'email' ? '.+@.+\\..+' : undefined} />;
  };
  return (
    <FieldFrame
      {...outerProps('qel-field', outer)}
      id={id}
      label={label}
      labelId={partId?.('label')}
      required={required}
      message={message}
      errorId={partId?.('error')}
    >
      {children ? children(control) : usual()}
    </FieldFrame>
  );
});

/** What is wrong with a field: the service's own words, where it has refused it. */
export function useFieldFault(name: string, error?: string) {
  const forms = inject(FormManager);
  const form = useContext(FormIdContext);
  const refusal = forms.refusalOf(form, name);
  return { isWrong: refusal !== undefined || forms.isWrong(form, name), words: refusal ?? error };
}

interface OptionsProps extends Required<Pick<QelFieldProps, 'options'>>, Pick<QelFieldProps, 'empty'> {
  optionId: string | undefined;
  control: ControlProps;
}

function Options({ options, empty, optionId, control }: OptionsProps) {
  const text = useText();
  const has = (one: string) => one === '' || options.some(([value]) => `${value}` === one);
  const { value: present = '' } = control;
  // What is stored may be newer than our list: whoever changes something else isn't made to choose again.
  const [stored] = useState(has(present) ? '' : present);
  return (
    <select {...control}>
      {empty !== undefined && <option value="">{text(empty)}</option>}
      {!has(stored) && <option value={stored}>–</option>}
      {options.map(([value, words]) => (
        <option key={value} value={value} {...autoIdProps(optionId)}>
          {text(words)}
        </option>
      ))}
    </select>
  );
}

export interface QelCheckProps extends Omit<KitProps, 'children'> {
  name: string;
  /** A key or a ready text. */
  label: string;
  value: boolean;
  disabled?: boolean;
  /** Nobody goes on without a yes. */
  required?: boolean;
  /** What to do then. It shows once somebody has tried to send the form. */
  error?: string;
  onChange(value: boolean): void;
}

/** A yes or no of a `QelForm`. */
export const QelCheck = observer(function QelCheck(props: QelCheckProps) {
  const { name, label, value, disabled, required, error, onChange, ...outer } = props;
  const id = useId();
  const fault = useFieldFault(name, error);
  const words = fault.isWrong && fault.words;
  return (
    <>
      <label {...outerProps('qel-check', outer)}>
        <input
          name={name}
          type="checkbox"
          checked={value}
          disabled={disabled}
          required={required}
          aria-describedby={words ? `${id}-error` : undefined}
          onChange={({ target }) => onChange(target.checked)}
        />
        <Phrase text={label} />
      </label>
      {words && (
        <ZrtFormError id={`${id}-error`}>
          <Phrase text={words} />
        </ZrtFormError>
      )}
    </>
  );
});

export interface QelRadiosProps<V extends string> extends Omit<KitProps, 'children'> {
  name: string;
  /** A key or a ready text. */
  label: string;
  required?: boolean;
  /** What to choose. It shows once somebody has left them without a choice, or has tried to send the form. */
  error?: string;
  value: V | undefined;
  /** Each value with its text, a key or a ready one, and what stands below that. */
  options: readonly (readonly [value: V, text: string, more?: ReactNode])[];
  /** What stands behind its id, or another one: ".label", and ".YES" for each value. */
  partsId?: string;
  onChange(value: V): void;
}

/** One of a few in a `QelForm`, which are all in sight. */
export const QelRadios = observer(function QelRadios<V extends string>(props: QelRadiosProps<V>) {
  const { name, label, required, error, value, options, partsId = props.autoId, onChange, ...outer } = props;
  const id = useId();
  const fault = useFieldFault(name, error);
  const words = fault.isWrong && fault.words;
  return (
    <fieldset {...outerProps('qel-radios', outer)} aria-describedby={words ? `${id}-error` : undefined}>
      <legend {...autoIdProps(partsId && `${partsId}.label`)}>
        <Phrase text={label} />
      </legend>
      {options.map(([one, text, more]) => (
        <label key={one} className="qel-check">
          <input
            type="radio"
            name={name}
            value={one}
            required={required}
            checked={value === one}
            {...autoIdProps(partsId && `${partsId}.${one}`)}
            onChange={() => onChange(one)}
            // What stands chosen may be a proposal, which nobody has agreed to before.
            onClick={() => one === value && onChange(one)}
          />
          {more ? (
            <span>
              <Phrase text={text} />
              {more}
            </span>
          ) : (
            <Phrase text={text} />
          )}
        </label>
      ))}
      {words && (
        <ZrtFormError id={`${id}-error`}>
          <Phrase text={words} />
        </ZrtFormError>
      )}
    </fieldset>
  );
});

interface FieldFrameProps {
  /** Of the control. */
  id: string;
  /** A key or a ready text. */
  label?: string;
  /** Of the label, for tests and automation. */
  labelId?: string;
  required?: boolean;
  /** What is wrong: the control is described by "<id>-error". */
  message?: ReactNode;
  errorId?: string;
  className: string;
  hidden?: boolean;
  children: ReactNode;
}

export function FieldFrame({ id, label, labelId, required, message, errorId, children, ...outer }: FieldFrameProps) {
  return (
    <ZrtInputContainer {...outer}>
      {label && (
        <label slot="label" htmlFor={id} className={required ? 'required' : undefined} {...autoIdProps(labelId)}>
          <Phrase text={label} />
        </label>
      )}
      {children}
      {message && (
        <ZrtFormError slot="error" id={`${id}-error`} {...autoIdProps(errorId)}>
          {message}
        </ZrtFormError>
      )}
    </ZrtInputContainer>
  );
}
