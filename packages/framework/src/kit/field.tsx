import './field.css';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import {
  type ChangeEvent,
  type HTMLInputTypeAttribute,
  type ReactNode,
  useContext,
  useId,
  useLayoutEffect,
  useState,
} from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { FormIdContext } from './form';
import { type KitProps, outerProps } from './kit-props';

export interface QelFieldProps extends Omit<KitProps, 'children'> {
  name: string;
  /** A text key, or the text itself. The same goes for `error`. */
  label: string;
  required?: boolean;
  /**
   * Tells the user what to enter. It is shown after the user has left the field invalid, or has
   * tried to submit the form.
   */
  error?: string;
  /**
   * True if the value can't be submitted for a reason that the browser's validation doesn't know.
   */
  isWrong?: boolean;
  /**
   * `edit.field('phone')` of an `EditDrawer` sets `name`, `value` and `onChange`. Without them, the
   * input element keeps the value itself.
   */
  value?: string | null;
  onChange?(value: string): void;
  disabled?: boolean;
  /** The type of the input element. With "date", the value looks like "2026-12-31". */
  type?: HTMLInputTypeAttribute;
  /** Makes the field a text area with this many lines. */
  rows?: number;
  /**
   * Turns the field into a select list. Each option has a value, and a text key or the text itself.
   */
  options?: readonly (readonly [value: string | number, text: string])[];
  /** The text of the select list while nothing is selected. */
  empty?: string;
  partId?(part: FieldPart): string | undefined;
  /** Renders another control, which has to use the given props. */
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
  /**
   * Off by default. The browser would store what is entered about employees, and suggest it to the
   * next user. Fields about the users themselves can turn it on.
   */
  autoComplete: string;
  value?: string;
  onChange?(event: ChangeEvent<HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement>): void;
}

/**
 * One field of a `QelForm`, with its label, its control and its error.
 *
 *     <QelField {...edit.field('title')} label="tasks.title" required error="tasks.titleMissing" />
 *     <QelField {...edit.field('list')} label="tasks.list" empty="tasks.noList" options={lists.map(({ id, name }) => [id, name])} />
 */
export const QelField = observer(function QelField(props: QelFieldProps) {
  const {
    name,
    label,
    required,
    disabled,
    error,
    isWrong,
    value,
    onChange,
    type,
    rows,
    options,
    empty,
    partId,
    children,
    ...outer
  } = props;
  const id = useId();
  useLayoutEffect(() => {
    if (isWrong !== undefined)
      (document.getElementById(id) as HTMLInputElement | null)?.setCustomValidity(
        isWrong ? 'wrong' : '',
      );
  });
  const fault = useFieldFault(name, error);
  const message = fault.isWrong && fault.errorText && (
    <span className="qel-field-fault">
      <Phrase text={fault.errorText} />
    </span>
  );
  const valueProps: Partial<ControlProps> | undefined = onChange && {
    value: value ?? '',
    onChange: ({ target }) => onChange(target.value),
  };
  const idProps = partId && autoIdProps(partId('id'));
  const control: ControlProps = {
    id,
    name,
    required,
    disabled,
    'aria-invalid': fault.isWrong,
    'aria-describedby': message ? `${id}-error` : undefined,
    autoComplete: 'off',
    ...valueProps,
    ...idProps,
  };
  const renderControl = () => {
    if (children) return children(control);
    if (options)
      return (
        <Options
          options={options}
          empty={empty}
          optionAutoId={partId?.('option')}
          control={control}
        />
      );
    if (rows) return <textarea {...control} rows={rows} />;
    // A year typed with two digits would otherwise count as a year of the first century.
    if (type === 'date')
      return <input {...control} type="date" min="1000-01-01" max="9999-12-31" />;
    // Browsers accept an email address without a dot after the "@", but no service does.
    return <input {...control} type={type} pattern={type === 'email' ? '.+@.+\\..+' : undefined} />;
  };
  return (
    <FieldFrame
      {...outerProps('qel-field', outer)}
      id={id}
      label={label}
      labelAutoId={partId?.('label')}
      required={required}
      message={message}
      errorAutoId={partId?.('error')}
    >
      {renderControl()}
    </FieldFrame>
  );
});

/**
 * Returns whether a field is invalid, and the error text. If the service has refused the value, the
 * text is the service's own.
 */
export function useFieldFault(name: string, error?: string) {
  const forms = inject(FormManager);
  const form = useContext(FormIdContext);
  const refusal = forms.refusalOf(form, name);
  return {
    isWrong: refusal !== undefined || forms.isWrong(form, name),
    errorText: refusal ?? error,
  };
}

interface OptionsProps
  extends Required<Pick<QelFieldProps, 'options'>>,
    Pick<QelFieldProps, 'empty'> {
  optionAutoId: string | undefined;
  control: ControlProps;
}

function Options({ options, empty, optionAutoId, control }: OptionsProps) {
  const translate = useText();
  const selectedValue = control.value ?? '';
  const isListed = (wanted: string) =>
    wanted === '' || options.some(([value]) => String(value) === wanted);
  // The stored value can be newer than the portal's list. It stays selected, so that users who
  // change another field don't have to choose again.
  const [unlistedValue] = useState(isListed(selectedValue) ? '' : selectedValue);
  return (
    <select {...control}>
      {empty !== undefined && <option value="">{translate(empty)}</option>}
      {!isListed(unlistedValue) && <option value={unlistedValue}>–</option>}
      {options.map(([value, text]) => (
        <option key={value} value={value} {...autoIdProps(optionAutoId)}>
          {translate(text)}
        </option>
      ))}
    </select>
  );
}

export interface QelCheckProps extends Omit<KitProps, 'children'> {
  name: string;
  label: string;
  value: boolean;
  disabled?: boolean;
  /** True if the form can only be submitted with the box ticked. */
  required?: boolean;
  /** Tells the user to tick the box. It is shown after the user has tried to submit the form. */
  error?: string;
  onChange(value: boolean): void;
}

/** A checkbox in a `QelForm`. */
export const QelCheck = observer(function QelCheck(props: QelCheckProps) {
  const { name, label, value, disabled, required, error, onChange, ...outer } = props;
  const errorId = `${useId()}-error`;
  const fault = useFieldFault(name, error);
  const errorText = fault.isWrong && fault.errorText;
  return (
    <>
      <label {...outerProps('qel-check', outer)}>
        <input
          name={name}
          type="checkbox"
          checked={value}
          disabled={disabled}
          required={required}
          aria-describedby={errorText ? errorId : undefined}
          onChange={({ target }) => onChange(target.checked)}
        />
        <Phrase text={label} />
      </label>
      {errorText && (
        <ZrtFormError id={errorId}>
          <Phrase text={errorText} />
        </ZrtFormError>
      )}
    </>
  );
});

export interface QelRadiosProps<V extends string> extends Omit<KitProps, 'children'> {
  name: string;
  label: string;
  required?: boolean;
  /**
   * Tells the user to choose. It is shown after the user has left the options without a choice, or
   * has tried to submit the form.
   */
  error?: string;
  value: V | undefined;
  /**
   * Each option has a value, a text key or the text itself, and optional content below the text.
   */
  options: readonly (readonly [value: V, text: string, more?: ReactNode])[];
  /**
   * The beginning of the parts' automation ids: ".label" is added for the label, and ".YES" for the
   * option "YES". It defaults to `autoId`.
   */
  partsId?: string;
  onChange(value: V): void;
}

/** A group of radio buttons in a `QelForm`. */
export const QelRadios = observer(function QelRadios<V extends string>(props: QelRadiosProps<V>) {
  const {
    name,
    label,
    required,
    error,
    value,
    options,
    partsId = props.autoId,
    onChange,
    ...outer
  } = props;
  const errorId = `${useId()}-error`;
  const fault = useFieldFault(name, error);
  const errorText = fault.isWrong && fault.errorText;
  return (
    <fieldset
      {...outerProps('qel-radios', outer)}
      aria-describedby={errorText ? errorId : undefined}
    >
      <legend {...autoIdProps(partsId && `${partsId}.label`)}>
        <Phrase text={label} />
      </legend>
      {options.map(([option, text, more]) => (
        <label key={option} className="qel-check">
          <input
            type="radio"
            name={name}
            value={option}
            required={required}
            checked={option === value}
            {...autoIdProps(partsId && `${partsId}.${option}`)}
            onChange={() => onChange(option)}
            onClick={() => {
              // The selected option may only be a suggestion. A click on it confirms the choice,
              // though the selection doesn't change.
              if (option === value) onChange(option);
            }}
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
      {errorText && (
        <ZrtFormError id={errorId}>
          <Phrase text={errorText} />
        </ZrtFormError>
      )}
    </fieldset>
  );
});

interface FieldFrameProps {
  id: string;
  label?: string;
  labelAutoId?: string;
  required?: boolean;
  /**
   * The error text. Its element has the id "<id>-error", which the control's `aria-describedby`
   * refers to.
   */
  message?: ReactNode;
  errorAutoId?: string;
  className: string;
  hidden?: boolean;
  children: ReactNode;
}

export function FieldFrame({
  id,
  label,
  labelAutoId,
  required,
  message,
  errorAutoId,
  children,
  ...outer
}: FieldFrameProps) {
  return (
    <ZrtInputContainer {...outer}>
      {label && (
        <label
          slot="label"
          htmlFor={id}
          className={required ? 'required' : undefined}
          {...autoIdProps(labelAutoId)}
        >
          <Phrase text={label} />
        </label>
      )}
      {children}
      {message && (
        <ZrtFormError slot="error" id={`${id}-error`} {...autoIdProps(errorAutoId)}>
          {message}
        </ZrtFormError>
      )}
    </ZrtInputContainer>
  );
}
