import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useContext, useId } from 'react';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { Phrase } from '../messages/phrase';
import { FormPlace } from './form';
import { type KitProps, outerProps } from './kit-props';

export interface QelFieldProps extends Omit<KitProps, 'children'> {
  /** Of the control in its form. */
  name: string;
  /** A key or a ready text, as is the error. */
  label: string;
  required?: boolean;
  /** What to enter. It shows once somebody has left the control without it, or has tried to send the form. */
  error?: string;
  /** Draws the control, an input, select or textarea, which takes these. */
  children(control: ControlProps): ReactNode;
}

export interface ControlProps {
  id: string;
  name: string;
  required?: boolean;
  'aria-invalid': boolean;
  'aria-describedby'?: string;
}

/** One field of a `QelForm`: its label, its control, and what is wrong with it. */
export const QelField = observer(function QelField({ name, label, required, error, children, ...outer }: QelFieldProps) {
  const id = useId();
  const isWrong = inject(FormManager).isWrong(useContext(FormPlace), name);
  const message = isWrong && error ? <Phrase text={error} /> : undefined;
  return (
    <FieldFrame {...outerProps('qel-field', outer)} id={id} label={label} required={required} message={message}>
      {children({ id, name, required, 'aria-invalid': isWrong, 'aria-describedby': message && `${id}-error` })}
    </FieldFrame>
  );
});

interface FieldFrameProps {
  /** Of the control. */
  id: string;
  /** A key or a ready text. */
  label?: string;
  required?: boolean;
  /** What is wrong: the control is described by "<id>-error". */
  message?: ReactNode;
  className: string;
  hidden?: boolean;
  children: ReactNode;
}

export function FieldFrame({ id, label, required, message, children, ...outer }: FieldFrameProps) {
  return (
    <ZrtInputContainer {...outer}>
      {label && (
        <label slot="label" htmlFor={id} className={required ? 'required' : undefined}>
          <Phrase text={label} />
        </label>
      )}
      {children}
      {message && (
        <ZrtFormError slot="error" id={`${id}-error`}>
          {message}
        </ZrtFormError>
      )}
    </ZrtInputContainer>
  );
}
