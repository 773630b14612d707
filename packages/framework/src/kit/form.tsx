import './form.css';
import { type ClipboardEvent, createContext, type FormEvent, type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { useOwnText } from '../texts/texts';
import { type KitProps, outerProps } from './kit-props';

/** The id of the form that a field stands in. */
export const FormIdContext = createContext('');

export interface QelFormProps extends KitProps {
  /** Under this name `FormManager` knows it, and a button outside submits it (`form`). */
  id: string;
  /** Whether what was entered differs from how it began: what was changed back is no work to lose. The same function each time. */
  isDirty?(): boolean;
  /** What is on its way of it: whoever leaves waits for that. The same function each time. */
  saving?(): Promise<unknown> | undefined;
  /** Whether a field holds what is stored, which may be written as nobody could enter it today. The same function each time. */
  isAsStored?(name: string): boolean;
  /** Called with a valid form only, and not again before it has settled; an invalid one takes the user to its first error. */
  onSubmit?(): unknown;
  /** Fields whose values the controller holds are returned by it. */
  onReset?(): unknown;
}

export function QelForm({ id, isDirty, saving, isAsStored, onSubmit, onReset, children, ...outer }: QelFormProps) {
  const element = useRef<HTMLFormElement>(null);
  const forms = inject(FormManager);
  useLayoutEffect(() => forms.attach(id, element.current!, isDirty, saving, isAsStored), [forms, id, isDirty, saving, isAsStored]);

  const isSending = useRef(false);
  const submit = async (event: FormEvent) => {
    event.preventDefault();
    if (isSending.current || !forms.checkForm(id)) return;
    isSending.current = true;
    try {
      await onSubmit?.();
    } finally {
      isSending.current = false;
    }
  };
  const own = useOwnText();
  const paste = (event: ClipboardEvent) => {
    const { name, maxLength } = event.target as HTMLInputElement;
    if (!isCut(event)) return;
    const cut = { messageId: '', messageText: own('qel.core.cut', maxLength), entityIdList: [{ entityKey: name }] };
    // By then the field has changed, which takes away what was said of it.
    setTimeout(() => forms.refuse(id, [cut]));
  };
  return (
    <form
      ref={element}
      {...outerProps('qel-form', outer)}
      noValidate
      onSubmit={(event) => void submit(event)}
      onKeyDown={keepSearchFromSending}
      onPaste={paste}
      onReset={() => void onReset?.()}
    >
      <FormIdContext value={id}>{children}</FormIdContext>
    </form>
  );
}

/** Enter sends the form, but not from a search among what can be chosen: without a name that is no field of the form. */
function keepSearchFromSending(event: KeyboardEvent) {
  if (event.key === 'Enter' && (event.target as Element).matches('[type="search"]:not([name])')) event.preventDefault();
}

/** Browsers leave out without a word what doesn't fit into a field. */
function isCut({ target, clipboardData, defaultPrevented }: ClipboardEvent): boolean {
  const { maxLength = -1, value, selectionStart, selectionEnd } = target as HTMLInputElement;
  if (maxLength < 0 || defaultPrevented) return false;
  const pasted = clipboardData.getData('text').replaceAll('\r\n', '\n').trimEnd();
  return value.length - (selectionEnd! - selectionStart!) + pasted.length > maxLength;
}
