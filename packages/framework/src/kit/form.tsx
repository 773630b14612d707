import { createContext, type FormEvent, useLayoutEffect, useRef } from 'react';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { type KitProps, outerProps } from './kit-props';

/** The id of the form that a field stands in. */
export const FormPlace = createContext('');

export interface QelFormProps extends KitProps {
  /** Under this name `FormManager` knows it, and a button outside submits it (`form`). */
  id: string;
  /** Called with a valid form only; an invalid one takes the user to its first error. */
  onSubmit?(): unknown;
  /** Fields whose values the controller holds are returned by it. */
  onReset?(): unknown;
}

export function QelForm({ id, onSubmit, onReset, children, ...outer }: QelFormProps) {
  const element = useRef<HTMLFormElement>(null);
  const forms = inject(FormManager);
  useLayoutEffect(() => forms.attach(id, element.current!), [forms, id]);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (forms.checkForm(id)) onSubmit?.();
  };
  return (
    <form ref={element} id={id} {...outerProps('qel-form', outer)} noValidate onSubmit={submit} onReset={() => void onReset?.()}>
      <FormPlace value={id}>{children}</FormPlace>
    </form>
  );
}
