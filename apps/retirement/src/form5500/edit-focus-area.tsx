import { QelButton } from '@vandrel/framework/kit/button';
import { testId } from '@vandrel/quon/test-ids';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { FormFailure } from './form-failure';
import { form5500TestIds } from './ids';
import { useForm5500 } from './wizard';

/** Gets the focus and scrolls into view when editing its content starts or ends. */
export const EditFocusArea = observer(function EditFocusArea({
  editId,
  children,
}: {
  editId: string;
  children: ReactNode;
}) {
  const form = useForm5500();
  const containerRef = useRef<HTMLDivElement>(null);
  const isInEdit = form.editId === editId;
  // Starts with false, as a new row is in edit mode from the start and needs the focus, too.
  const wasInEdit = useRef(false);
  useLayoutEffect(() => {
    if (wasInEdit.current === isInEdit) return;
    wasInEdit.current = isInEdit;
    containerRef.current?.focus({ preventScroll: true });
    containerRef.current?.scrollIntoView({ behavior: 'smooth', block: 'start' });
  }, [isInEdit]);
  return (
    <div ref={containerRef} tabIndex={-1} className="form5500-place">
      {children}
    </div>
  );
});

export const EditButtons = observer(function EditButtons({ sectionId }: { sectionId: number }) {
  const form = useForm5500();
  return (
    <>
      <FormFailure header="form5500.notSaved" />
      <QelButton
        text="qel.core.label.cancel"
        autoId={testId(form5500TestIds.SECTION.CANCEL, `${sectionId}`)}
        disabled={form.isSavePending}
        onClick={() => void form.cancel()}
      />
      <QelButton
        kind="primary"
        type="submit"
        text="qel.core.label.save"
        autoId={testId(form5500TestIds.SECTION.SAVE, `${sectionId}`)}
        loading={form.isSavePending}
      />
    </>
  );
});
