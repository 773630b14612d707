import './edit-fields.css';
import { Observer, observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { EditBase } from '../edit-form/edit-form';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { QelButton, type QelButtonProps } from './button';
import { QelForm } from './form';
import type { KitProps } from './kit-props';
import { QelMessages } from './messages';

export interface EditFieldsProps<T extends object> extends Omit<KitProps, 'children'> {
  edit: EditBase<T>;
  /** What the button below them says that saves. Without it, one stands elsewhere: `type="submit" form={edit.formId}`; null: there is none. */
  save?: string | null;
  /** For tests and automation: where it shows what the service has against it. */
  errorId?: string;
  /** Further buttons, before that one. */
  actions?: ReactNode;
  children(value: T): ReactNode;
}

/**
 * What is edited in a page, below what the service has against it. While it is on its way nothing can be entered: it would count as
 * saved. Class and `hidden` are the form's, the messages stay.
 */
export function EditFields<T extends object>({ edit, save, errorId, actions, autoId, className, hidden, children }: EditFieldsProps<T>) {
  return (
    <Observer>
      {() => (
        <>
          <QelMessages id={edit.formId} autoId={errorId} />
          <Fields
            edit={edit}
            isSending={edit.isSending}
            onSubmit={save === null ? undefined : edit.save}
            className={className}
            hidden={hidden}
          >
            {children(edit.value!)}
          </Fields>
          {(save || actions) && (
            <div className="qel-edit-foot" hidden={hidden}>
              {actions}
              {save && <SaveButton edit={edit} text={save} autoId={autoId && `${autoId}.primary`} />}
            </div>
          )}
        </>
      )}
    </Observer>
  );
}

interface SaveButtonProps extends Pick<QelButtonProps, 'text' | 'disabled' | 'autoId'> {
  edit: EditBase<any>;
}

/** Sends a form from below it. */
export const SaveButton = observer(function SaveButton({ edit, ...button }: SaveButtonProps) {
  return <QelButton {...button} kind="primary" type="submit" form={edit.formId} loading={edit.isSending} />;
});

interface FieldsProps extends KitProps {
  edit: EditBase<any>;
  isSending: boolean;
  onSubmit?(): unknown;
}

/** What has waited for its record has the focus itself until somebody takes it elsewhere, or, in a dialog, on a button that stood there alone. */
function isFreeFor(first: HTMLElement): boolean {
  const { activeElement: active, body } = document;
  if (active?.matches('.qel-drawer')) return active.contains(first);
  const dialog = first.closest('.qel-dialog');
  return dialog !== null && (active === body || (dialog.contains(active) && !active!.matches('input, select, textarea')));
}

/** The first one has the focus where that falls to the form, and whoever has sent it from a field finds themselves there again. */
function Fields({ edit, isSending, ...form }: FieldsProps) {
  const place = useRef<HTMLDivElement>(null);
  const left = useRef<Element>(null);
  useLayoutEffect(() => {
    const first = place.current?.querySelector<HTMLElement>('input:not([type="hidden"]), select, textarea');
    // For a drawer or a dialog that is still to be shown.
    first?.setAttribute('data-autofocus', '');
    const frame = requestAnimationFrame(() => {
      if (!first || !isFreeFor(first)) return;
      // For a form that waits for its record once more.
      left.current = first;
      first.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  useLayoutEffect(() => {
    // Drawn anew, as when a phone is turned, it still holds what was typed.
    if (edit.isDirty()) inject(FormManager).setChanged(edit.formId);
    else edit.catchUp();
  }, [edit]);
  useLayoutEffect(() => {
    if (isSending) left.current = document.activeElement;
    else if (place.current?.contains(left.current)) (left.current as HTMLElement).focus();
  }, [isSending]);
  return (
    <div ref={place} inert={isSending}>
      <QelForm id={edit.formId} isDirty={edit.isDirty} saving={edit.saving} isAsStored={edit.isAsStored} {...form} />
    </div>
  );
}
