import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { useText } from '@vandrel/framework/locale';
import type { RowFault } from '@vandrel/framework/row-import';
import { type AddingChoices, addingChoices } from '@vandrel/people/adding';
import { partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ImportedWorkerRow } from './import-workers-drawer';
import { WorkerFields } from './worker-fields';
import { formOf, newWorkerOf, ruledOutUnit, type WorkerForm } from './worker-form';

export interface ImportedWorkerDrawerContext {
  entry: ImportedWorkerRow;
  caid: string;
}

class ImportedWorkerController {
  choices!: AddingChoices;
  /** The errors of the row that don't belong to a field. */
  otherFaults: readonly RowFault[] = [];
  readonly edit = new EditDrawer<WorkerForm, ImportedWorkerDrawerContext>({
    open: async ({ entry, caid }) => {
      this.choices = await addingChoices(caid);
      const form = formOf(entry.value);
      const [fieldFaults, otherFaults] = partition(
        entry.faults,
        ({ field }) => field !== undefined && Object.hasOwn(form, field),
      );
      this.otherFaults = otherFaults;
      void this.showAtFields(fieldFaults);
      return form;
    },
    ruledOut: (form) => ruledOutUnit(form, this.choices),
    save: (form, { entry }) =>
      entry.change({ ...entry.value, worker: newWorkerOf(form), faults: [] }),
  });
  readonly connect = this.edit.connect;

  /** Shows errors beside their fields. It waits until the form is drawn. */
  private async showAtFields(faults: readonly RowFault[]) {
    const forms = inject(FormManager);
    await forms.getFormController(this.edit.formId);
    const messages = faults.map(({ text, field }) => ({
      messageId: '',
      messageText: text,
      entityIdList: [{ entityKey: field! }],
    }));
    forms.refuse(this.edit.formId, messages);
  }
}

/**
 * The drawer that corrects one person of an import. The person is added later, together with the
 * others.
 */
export const ImportedWorkerDrawer = observer(function ImportedWorkerDrawer() {
  const text = useText();
  const controller = useController(() => new ImportedWorkerController());
  const { edit } = controller;
  const { entry } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={text('qel.core.import.correct', entry?.value.line)}
      save="qel.core.import.take"
    >
      {() => (
        <div className="people-adding people-fields">
          {controller.otherFaults.map(({ text: fault, args }) => (
            <QelAlert key={fault} status="ERROR" text={fault} args={args} />
          ))}
          <WorkerFields edit={edit} choices={controller.choices} />
        </div>
      )}
    </EditDrawerFrame>
  );
});
