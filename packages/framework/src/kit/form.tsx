import './form.css';
import {
  type ClipboardEvent,
  createContext,
  type FormEvent,
  type KeyboardEvent,
  useLayoutEffect,
  useRef,
} from 'react';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { useOwnText } from '../texts/texts';
import { type KitProps, outerProps } from './kit-props';

export const FormIdContext = createContext('');

export interface QelFormProps extends KitProps {
  /**
   * Identifies the form for `FormManager`. A button outside the form submits it with `form={id}`.
   */
  id: string;
  /**
   * Returns whether the input differs from the first values. Without a difference, users can leave
   * without a warning. Pass the same function in every render.
   */
  isDirty?(): boolean;
  /**
   * Returns the save that is being sent, if any. The portal waits for it before the user leaves.
   * Pass the same function in every render.
   */
  saving?(): Promise<unknown> | undefined;
  /**
   * Returns whether a field still has its stored value, which may break today's rules for new
   * input. Pass the same function in every render.
   */
  isAsStored?(name: string): boolean;
  /**
   * Called if all fields are valid, and not again until it has finished. If a field is invalid, the
   * focus moves to the first such field instead.
   */
  onSubmit?(): unknown;
  /**
   * Called when the form is reset. If a controller keeps the fields' values, it has to reset them
   * here.
   */
  onReset?(): unknown;
}

export function QelForm({
  id,
  isDirty,
  saving,
  isAsStored,
  onSubmit,
  onReset,
  children,
  ...outer
}: QelFormProps) {
  const element = useRef<HTMLFormElement>(null);
  const forms = inject(FormManager);
  useLayoutEffect(
    () => forms.attach(id, element.current!, { isDirty, saving, isAsStored }),
    [forms, id, isDirty, saving, isAsStored],
  );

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
    const cut = {
      messageId: '',
      messageText: own('qel.core.cut', maxLength),
      entityIdList: [{ entityKey: name }],
    };
    // The paste is about to change the field, which removes its errors. The error is therefore set
    // afterwards.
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

/**
 * Prevents Enter in a search field from submitting the form. A search field without a name only
 * searches options and isn't part of the form.
 */
function keepSearchFromSending(event: KeyboardEvent) {
  if (event.key === 'Enter' && (event.target as Element).matches('[type="search"]:not([name])'))
    event.preventDefault();
}

/**
 * Returns whether the browser will cut off the pasted text, because it is too long for the field.
 * The browser itself doesn't tell the user.
 */
function isCut({ target, clipboardData, defaultPrevented }: ClipboardEvent): boolean {
  const { maxLength = -1, value, selectionStart, selectionEnd } = target as HTMLInputElement;
  if (maxLength < 0 || defaultPrevented) return false;
  const pasted = clipboardData.getData('text').replaceAll('\r\n', '\n').trimEnd();
  return value.length - (selectionEnd! - selectionStart!) + pasted.length > maxLength;
}
