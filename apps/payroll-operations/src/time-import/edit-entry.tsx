import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { RowFault } from '@vandrel/framework/row-import';
import { decimalToMinute } from '@vandrel/payroll/figures';
import type { ImportPreviewWorker } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { isSalaried, workerField } from './hours';
import type { ImportController, ImportEntry } from './import-controller';
import { ids } from './modal';
import type { Key } from './texts/en';
import { WorkerSelector } from './worker-selector';

interface EditEntryData {
  controller: ImportController;
  entry: ImportEntry;
}

export const editEntry = (controller: ImportController, entry: ImportEntry): void =>
  void openDialog(EditEntry, { controller, entry });

function entryForm({ controller, entry }: EditEntryData, close: () => void) {
  const { value } = entry;
  const { hasMinutesTimePreference } = controller.props;
  const payComponents = value.payComponents.map((pay) =>
    hasMinutesTimePreference && pay.measure === 'HOURS'
      ? { ...pay, value: decimalToMinute(pay.value ?? '') }
      : pay,
  );
  return new EditForm({
    start: { ...value, payComponents },
    save(check) {
      entry.change(check);
      close();
    },
  });
}

const EditEntry = observer(function EditEntry({ data, hide, cancel }: DialogProps<EditEntryData>) {
  const { controller, entry } = data;
  const text = useText<Key | (string & {})>();
  const edit = useController(() => entryForm(data, hide));
  // Shows the entry's errors as soon as the dialog opens. This waits for the next frame, as a field
  // can't get the focus before it is drawn.
  useEffect(() => {
    const frame = requestAnimationFrame(() => inject(FormManager).checkForm(edit.formId));
    return () => cancelAnimationFrame(frame);
  }, [edit]);
  // These props never change. Otherwise a list of thousands of employees would be drawn again with
  // each typed letter.
  const [workerChoice] = useState(() => ({
    availableWorkers: controller.availableFor(entry),
    onSelectWorker: (worker: ImportPreviewWorker) => edit.change({ worker }),
  }));
  const faults = controller.rowImport.check(entry, edit.value);
  const faultText = ({ text: key, args = [] }: RowFault) => text(key, ...args);
  const faultTextFor = (name: string) => {
    const fault = faults.find(({ field }) => field === name);
    return fault && faultText(fault);
  };
  const leaveOut = () => {
    entry.leaveOut();
    hide();
  };
  const workerFault = faultTextFor(workerField);
  return (
    <EditDialog
      edit={edit}
      title="timeImport.editEntry.title"
      testId={`${ids}.datareview.editEntry`}
      save="timeImport.editEntry.save"
      canSave={!workerFault}
      onCancel={cancel}
      actions={
        <QelButton
          kind="tertiary"
          text="timeImport.editEntry.leaveOut"
          disabled={entry.state === 'leftOut'}
          onClick={leaveOut}
        />
      }
    >
      {(draft) => (
        <div className="time-import-fields">
          <p>{text('timeImport.editEntry.written', draft.writtenName)}</p>
          {!edit.isDirty() &&
            entry.refusals.map((refusal) => (
              <QelAlert key={refusal.text} status="ERROR" text={faultText(refusal)} />
            ))}
          <FieldFrame
            id={workerField}
            className="qel-field"
            label="timeImport.editEntry.worker"
            message={workerFault}
          >
            <WorkerSelector
              isDisabled={draft.isSalary}
              worker={draft.worker}
              isWrong={workerFault !== undefined}
              {...workerChoice}
            />
          </FieldFrame>
          {isSalaried(draft) && <p>{text('timeImport.editEntry.salary')}</p>}
          <div className="time-import-pay">
            {controller.withCompanyEarnings(draft).payComponents.map(({ name, value }) => (
              <QelFigureField
                key={name}
                name={name}
                label={name}
                value={value ?? ''}
                error={faultTextFor(name)}
                read={() => (faultTextFor(name) ? undefined : value)}
                onChange={(typed) => {
                  const payComponents = draft.payComponents.map((pay) =>
                    pay.name === name ? { ...pay, value: typed } : pay,
                  );
                  edit.change({ payComponents });
                }}
              />
            ))}
          </div>
          <KeyFigures>
            <KeyFigure label="timeImport.editEntry.totalHours">
              {controller.hoursText(controller.totalIn(draft, 'HOURS'))}
            </KeyFigure>
            <KeyFigure label="timeImport.editEntry.totalAmount">
              {qelBigDecimalToCurrency(controller.totalIn(draft, 'AMOUNT'))}
            </KeyFigure>
          </KeyFigures>
        </div>
      )}
    </EditDialog>
  );
});
