import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { RowFault } from '@vandrel/framework/row-import';
import { decimalToMinute } from '@vandrel/payroll/figures';
import type { PreviewCheck, PreviewPayComponent, PreviewWorker } from '@vandrel/payroll/records';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { isSalaried, totalOf, workerField } from './hours';
import type { Entry, ImportController } from './import-controller';
import { ids, Modal } from './modal';
import type { Key } from './texts/en';
import { WorkerSelector } from './worker-selector';

const own = `${ids}.datareview.editEntry`;

interface EditEntryProps {
  hours: ImportController;
  entry: Entry;
}

/** Corrects one person's hours, or leaves them out. */
export const EditEntry = observer(function EditEntry({ hours, entry }: EditEntryProps) {
  const text = useText<Key | (string & {})>();
  const place = useRef<HTMLDivElement>(null);
  const [draft, setDraft] = useState<PreviewCheck>(entry.value);
  const [isChanged, setChanged] = useState(false);
  const faults = [...hours.hours.check(entry, draft), ...(isChanged ? [] : entry.refusals)];
  const faultOf = (field: string) => faults.find((fault) => fault.field === field);
  const say = (fault: RowFault | undefined) => fault && text(fault.text, ...(fault.args ?? []));
  const general = faults.find(({ field }) => field === undefined);
  const close = () => hours.edit(undefined);
  const change = (fields: Partial<PreviewCheck>) => {
    setDraft((former) => ({ ...former, ...fields }));
    setChanged(true);
  };
  // The same each time: there may be hundreds to choose from, who are not drawn anew while somebody types.
  const [choice] = useState(() => ({
    availableWorkers: hours.availableFor(entry),
    onSelectWorker: (_event: unknown, worker: PreviewWorker) => change({ worker }),
  }));
  const changePay = (name: string, value: string) =>
    change({ payComponents: draft.payComponents.map((one) => (one.name === name ? { ...one, value } : one)) });
  const apply = () => {
    // A refusal may have had a reason that is gone by now.
    if (faults.some(({ field }) => field !== undefined))
      return place.current?.querySelector<HTMLElement>('[aria-invalid="true"], [data-wrong]')?.focus();
    entry.change(draft);
    close();
  };
  const leaveOut = () => {
    entry.leaveOut();
    close();
  };
  const named = hours.named(draft);
  const minutes = hours.props.hasMinutesTimePreference;
  const total = totalOf(named, 'HOURS');
  return (
    <Modal
      title={text('timeImport.editEntry.title')}
      testId={own}
      onClose={close}
      actions={
        <>
          <QelButton kind="tertiary" text="timeImport.editEntry.leaveOut" disabled={entry.state === 'leftOut'} onClick={leaveOut} />
          <QelButton text="timeImport.editEntry.cancel" onClick={close} />
          <QelButton kind="primary" text="timeImport.editEntry.save" type="submit" form={own} />
        </>
      }
    >
      <QelForm id={own} onSubmit={apply}>
        <div ref={place} className="time-import-fields">
          <p>{text('timeImport.editEntry.written', draft.writtenName)}</p>
          {general && <QelAlert status="ERROR" text={say(general)!} />}
          <FieldFrame id={workerField} className="qel-field" label="timeImport.editEntry.worker" message={say(faultOf(workerField))}>
            <WorkerSelector isDisabled={draft.isSalary} worker={draft.worker} isWrong={faultOf(workerField) !== undefined} {...choice} />
          </FieldFrame>
          {isSalaried(draft) && <p>{text('timeImport.editEntry.salary')}</p>}
          <div className="time-import-pay">
            {named.payComponents.map((one) => (
              <PayField
                key={one.name}
                pay={one}
                {...{ minutes }}
                fault={say(faultOf(one.name))}
                onChange={(value) => changePay(one.name, value)}
              />
            ))}
          </div>
          <KeyFigures>
            <KeyFigure label="timeImport.editEntry.totalHours">{minutes ? decimalToMinute(total.toString()) : figureText(total)}</KeyFigure>
            <KeyFigure label="timeImport.editEntry.totalAmount">{qelBigDecimalToCurrency(totalOf(named, 'AMOUNT'))}</KeyFigure>
          </KeyFigures>
        </div>
      </QelForm>
    </Modal>
  );
});

interface PayFieldProps {
  pay: PreviewPayComponent;
  /** Hours are written as 7:30. */
  minutes?: boolean;
  fault: string | undefined;
  onChange(value: string): void;
}

function PayField({ pay: { name, measure, value }, minutes, fault, onChange }: PayFieldProps) {
  const id = `${own}.${name}`;
  const [isTyped, setTyped] = useState(false);
  const shown = minutes && measure === 'HOURS' && !isTyped ? decimalToMinute(value ?? '') : (value ?? '');
  return (
    <FieldFrame id={id} className="qel-field" label={name} message={fault}>
      <input
        id={id}
        name={name}
        inputMode={minutes ? 'text' : 'decimal'}
        autoComplete="off"
        aria-invalid={fault !== undefined}
        data-autofocus={fault !== undefined || undefined}
        aria-describedby={fault && `${id}-error`}
        value={shown}
        onChange={({ target }) => {
          setTyped(true);
          onChange(target.value);
        }}
      />
    </FieldFrame>
  );
}
