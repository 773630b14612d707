import './sharing.css';
import { useText } from '@vandrel/framework/locale';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { Fragment, type ReactNode, useId } from 'react';
import type { Key } from '../texts/en';

export interface SettingProps {
  title: Key;
  required?: boolean;
  isReadOnly?: boolean;
  autoId?: string;
  children: ReactNode;
}

/** A group of fields for one setting of a document, with its title. */
export function Setting({ title, required, isReadOnly, autoId, children }: SettingProps) {
  const text = useText<Key>();
  return (
    <fieldset className="documents-setting" disabled={isReadOnly} data-vndlautoid={autoId}>
      <legend>
        {text(title)}
        {required && (
          <>
            <span className="documents-required" aria-hidden="true">
              *
            </span>
            <span className="sr-only"> ({text('documents.required')})</span>
          </>
        )}
      </legend>
      {children}
    </fieldset>
  );
}

interface ExplainedProps {
  tip: Key;
  autoId?: string;
  children: ReactNode;
}

/** Shows a tooltip that explains the content. */
export function Explained({ tip, autoId, children }: ExplainedProps) {
  const text = useText<Key>();
  return (
    <span className="documents-explained">
      {children}
      <ZrtTooltip data-vndlautoid={autoId}>{text(tip)}</ZrtTooltip>
    </span>
  );
}

interface Choice<V extends string> {
  value: V;
  text: Key;
  disabledReason?: Key | false;
  tip?: Key;
  tipId?: string;
  autoId?: string;
}

interface ChoicesProps<V extends string> {
  options: readonly Choice<V>[];
  value: V | '';
  onChange(value: V): void;
}

/** Radio buttons. Options that can't be chosen show the reason. */
export function Choices<V extends string>({ options, value, onChange }: ChoicesProps<V>) {
  const text = useText<Key>();
  const name = useId();
  return options.map((option) => {
    const choice = (
      <label className="qel-check" data-vndlautoid={option.autoId}>
        <input
          type="radio"
          name={name}
          checked={option.value === value}
          disabled={Boolean(option.disabledReason)}
          onChange={() => onChange(option.value)}
        />
        <span>
          {text(option.text)}{' '}
          {option.disabledReason && <small>{text(option.disabledReason)}</small>}
        </span>
      </label>
    );
    return (
      <Fragment key={option.value}>
        {option.tip ? (
          <Explained tip={option.tip} autoId={option.tipId}>
            {choice}
          </Explained>
        ) : (
          choice
        )}
      </Fragment>
    );
  });
}

interface TickProps {
  text: Key;
  value: boolean;
  disabledReason?: Key | false;
  autoId?: string;
  reasonAutoId?: string;
  onChange(value: boolean): void;
}

/** A check box. If it can't be changed, it shows the reason. */
export function Tick({
  text: label,
  value,
  disabledReason,
  autoId,
  reasonAutoId,
  onChange,
}: TickProps) {
  const text = useText<Key>();
  return (
    <label className="qel-check" data-vndlautoid={autoId}>
      <input
        type="checkbox"
        checked={value}
        disabled={Boolean(disabledReason)}
        onChange={({ target }) => onChange(target.checked)}
      />
      <span>
        {text(label)}{' '}
        {disabledReason && <small data-vndlautoid={reasonAutoId}>{text(disabledReason)}</small>}
      </span>
    </label>
  );
}
