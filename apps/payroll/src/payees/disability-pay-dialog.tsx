import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { M3Service } from '@vandrel/framework/server-messages';
import type { ClientPayComponent } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { useState } from 'react';
import type { Key } from './texts/en';

export interface DisabilityPayData {
  clientId: string;
  /** The earnings that are paid by time: the new item is paid like one of them. */
  allTimePcs: readonly ClientPayComponent[];
  isPayrollCenter: boolean;
  isFromSummary: boolean;
  checkDate?: CalendarDate;
  /** On its way to the service: the item comes also when the dialog is closed meanwhile. */
  sent?: Promise<ClientPayComponent>;
}
export const OK_CLOSE = 'OK_CLOSE';
export interface DisabilityPayChoice {
  action: typeof OK_CLOSE;
  newClientPayComponent: ClientPayComponent;
}

const form = 'vandrel.app.payroll.dialog.disabilityPay';

/** A further earning of the company, for hours in which somebody can't work. */
export function DisabilityPayDialog({ data, hide, cancel }: DialogProps<DisabilityPayData, DisabilityPayChoice>) {
  const text = useText<Key>();
  const { clientId, allTimePcs } = data;
  const [name, setName] = useState('');
  const [like, setLike] = useState(allTimePcs[0]?.clientPayComponentId.entityKey ?? '');
  const [isSending, setIsSending] = useState(false);
  const add = async () => {
    setIsSending(true);
    try {
      data.sent = payrollService.addDisabilityPayItem({ clientId }, { name: name.trim(), like });
      hide({ action: OK_CLOSE, newClientPayComponent: await data.sent });
    } catch (error) {
      data.sent = undefined;
      inject(M3Service).showFailure(form, error);
      setIsSending(false);
    }
  };
  const actions = (
    <>
      <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => cancel()} />
      <QelButton kind="primary" type="submit" form={form} text="payroll.payees.disability.add" loading={isSending} />
    </>
  );
  return (
    <DialogFrame title={text('payroll.payees.disability')} actions={actions} autoId={form}>
      <QelMessages id={form} />
      <QelForm id={form} onSubmit={add}>
        <QelField
          name="name"
          label="payroll.payees.disability.name"
          required
          error="payroll.payees.disability.nameMissing"
          autoId={`${form}.name`}
          value={name}
          onChange={setName}
        />
        <QelField name="like" label="payroll.payees.disability.like" autoId={`${form}.like`} value={like} onChange={setLike}>
          {(control) => (
            <select {...control}>
              {allTimePcs.map((one) => (
                <option key={one.clientPayComponentId.entityKey} value={one.clientPayComponentId.entityKey}>
                  {one.name}
                </option>
              ))}
            </select>
          )}
        </QelField>
      </QelForm>
    </DialogFrame>
  );
}
