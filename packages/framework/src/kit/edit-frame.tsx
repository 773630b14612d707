import './edit-frame.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { Observer, observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { EditDrawer } from '../edit-drawer/edit-drawer';
import { QelButton } from './button';
import { DrawerFrame, type DrawerFrameProps } from './drawer-area';
import { QelForm } from './form';
import { QelMessages } from './messages';

export interface EditFrameProps<T extends object> extends Omit<DrawerFrameProps, 'children'> {
  edit: EditDrawer<T>;
  /** What the button says that saves; null while something else is shown than the record. */
  save?: string | null;
  /** What the button says that leaves. */
  cancel?: string;
  /** False: there is nothing to save yet. */
  canSave?: boolean;
  /** The fields, once there is something to edit. */
  children(value: T): ReactNode;
}

/** A drawer that edits a record: its fields, what the service has against them, "Cancel" and "Save". `actions` stand apart from these. */
export function EditFrame<T extends object>({
  edit,
  save = 'qel.core.label.save',
  cancel = 'qel.core.label.cancel',
  canSave = true,
  actions,
  children,
  ...frame
}: EditFrameProps<T>) {
  const draw = () => {
    const { form, value, isSending } = edit;
    const all = save !== null && (
      <>
        {actions && <div className="qel-edit-actions">{actions}</div>}
        <QelButton kind="tertiary" text={cancel} onClick={() => void edit.cancel()} />
        <QelButton kind="primary" text={save} type="submit" form={form} loading={isSending} disabled={!value || !canSave} />
      </>
    );
    return (
      <DrawerFrame {...frame} actions={all}>
        <QelMessages id={form} />
        {value ? <EditForm edit={edit}>{children(value)}</EditForm> : <ZrtSkeletalLoader />}
      </DrawerFrame>
    );
  };
  return <Observer>{draw}</Observer>;
}

/** The first field has the focus. While the record is on its way nothing can be entered: it would be lost when the drawer closes. */
const EditForm = observer(function EditForm({ edit, children }: { edit: EditDrawer<any>; children: ReactNode }) {
  const { form, isSending, save } = edit;
  const place = useRef<HTMLDivElement>(null);
  const left = useRef<Element>(null);
  useLayoutEffect(() => {
    const first = place.current?.querySelector<HTMLElement>('input:not([type="hidden"]), select, textarea');
    // For a drawer that is still to be shown. One that has waited for its record has the focus itself, until somebody takes it elsewhere.
    first?.setAttribute('data-autofocus', '');
    const frame = requestAnimationFrame(() => {
      if (document.activeElement?.matches('.qel-drawer')) first?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  useLayoutEffect(() => {
    if (isSending) left.current = document.activeElement;
    else if (place.current?.contains(left.current)) (left.current as HTMLElement).focus();
  }, [isSending]);
  return (
    <div ref={place} inert={isSending}>
      <QelForm id={form} onSubmit={save}>
        {children}
      </QelForm>
    </div>
  );
});
