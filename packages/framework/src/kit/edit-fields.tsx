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
  /**
   * The text of the save button below the fields. Without it, the page adds its own button with
   * `type="submit" form={edit.formId}`. Null means that there is no save button at all.
   */
  save?: string | null;
  /** The automation id of the service's error messages. */
  errorId?: string;
  actions?: ReactNode;
  children(value: T): ReactNode;
}

/**
 * The fields of a record, below the service's error messages. They are blocked while a save is
 * being sent, because later input would look saved. `className` and `hidden` apply to the form, but
 * not to the messages.
 */
export function EditFields<T extends object>({
  edit,
  save,
  errorId,
  actions,
  autoId,
  className,
  hidden,
  children,
}: EditFieldsProps<T>) {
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
              {save && (
                <SaveButton edit={edit} text={save} autoId={autoId && `${autoId}.primary`} />
              )}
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

/** A save button that can be placed outside the form. */
export const SaveButton = observer(function SaveButton({ edit, ...button }: SaveButtonProps) {
  return (
    <QelButton
      {...button}
      kind="primary"
      type="submit"
      form={edit.formId}
      loading={edit.isSending}
    />
  );
});

interface FieldsProps extends KitProps {
  edit: EditBase<any>;
  isSending: boolean;
  onSubmit?(): unknown;
}

/**
 * Returns whether the first field may take the focus once the record is loaded. It may not if the
 * user has already moved the focus elsewhere.
 */
function isFreeFor(first: HTMLElement): boolean {
  const { activeElement: active, body } = document;
  if (active?.matches('.qel-drawer')) return active.contains(first);
  const dialog = first.closest('.qel-dialog');
  return (
    dialog !== null &&
    (active === body || (dialog.contains(active) && !active!.matches('input, select, textarea')))
  );
}

/**
 * Moves the focus to the first field when the form appears. After a save, it returns the focus to
 * the field that had it.
 */
function Fields({ edit, isSending, ...form }: FieldsProps) {
  const element = useRef<HTMLDivElement>(null);
  const lastFocused = useRef<Element>(null);
  useLayoutEffect(() => {
    const first = element.current?.querySelector<HTMLElement>(
      'input:not([type="hidden"]), select, textarea',
    );
    // A drawer or dialog that is still hidden moves the focus here when it is shown.
    first?.setAttribute('data-autofocus', '');
    const frame = requestAnimationFrame(() => {
      if (!first || !isFreeFor(first)) return;
      // If the record is being loaded again, the fields are still blocked. The focus then moves
      // here as soon as they aren't.
      lastFocused.current = first;
      first.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  useLayoutEffect(() => {
    // When the fields are created again, such as after a phone is turned, `edit` still has the
    // user's input.
    if (edit.isDirty()) inject(FormManager).setChanged(edit.formId);
    else edit.waitForRecentSave();
  }, [edit]);
  useLayoutEffect(() => {
    if (isSending) lastFocused.current = document.activeElement;
    else if (element.current?.contains(lastFocused.current))
      (lastFocused.current as HTMLElement).focus();
  }, [isSending]);
  return (
    <div ref={element} inert={isSending}>
      <QelForm
        id={edit.formId}
        isDirty={edit.isDirty}
        saving={edit.saving}
        isAsStored={edit.isAsStored}
        {...form}
      />
    </div>
  );
}
