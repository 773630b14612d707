import { asSearchText } from '@vandrel/core/search-text';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import type { ClientPayComponent } from '@vandrel/payroll/records';
import { addDisabilityPayItem } from '@vandrel/payroll/saving';
import { PayrollState } from '../state/payroll-state';

export interface DisabilityPayData {
  clientId: string;
  /** The earnings that are paid by time. The new item is paid like one of them. */
  allTimePcs: readonly ClientPayComponent[];
  isPayrollCenter: boolean;
  isFromSummary: boolean;
  checkDate?: CalendarDate;
  /** The running request. The item is created even if the dialog is closed meanwhile. */
  runningRequest?: Promise<ClientPayComponent>;
}
export const OK_CLOSE = 'OK_CLOSE';
export interface DisabilityPayChoice {
  action: typeof OK_CLOSE;
  newClientPayComponent: ClientPayComponent;
}

const autoId = 'vandrel.app.payroll.dialog.disabilityPay';

function createEdit({ data, hide }: DialogProps<DisabilityPayData, DisabilityPayChoice>) {
  const request = new IdempotentRequest();
  return new EditForm({
    start: { name: '', like: data.allTimePcs[0]?.clientPayComponentId.entityKey ?? '' },
    save: async ({ name, like }) => {
      const { clientPayComponents = [] } = inject(PayrollState).clientPayrollData ?? {};
      const newName = name.trim();
      const isNameTaken = clientPayComponents.some(
        (component) => asSearchText(component.name) === asSearchText(newName),
      );
      if (isNameTaken) throw objection('payroll.payees.disability.nameTaken');
      data.runningRequest = addDisabilityPayItem(request, data.clientId, { name: newName, like });
      try {
        hide({ action: OK_CLOSE, newClientPayComponent: await data.runningRequest });
      } finally {
        data.runningRequest = undefined;
      }
    },
  });
}

/** Creates an earning for hours of disability. */
export function DisabilityPayDialog(props: DialogProps<DisabilityPayData, DisabilityPayChoice>) {
  const edit = useController(() => createEdit(props));
  const { data, cancel } = props;
  return (
    <EditDialog
      edit={edit}
      title="payroll.payees.disability"
      save="payroll.payees.disability.add"
      autoId={autoId}
      onCancel={cancel}
    >
      {() => (
        <>
          <QelField
            {...edit.field('name')}
            label="payroll.payees.disability.name"
            required
            error="payroll.payees.disability.nameMissing"
            autoId={`${autoId}.name`}
          />
          <QelField
            {...edit.field('like')}
            label="payroll.payees.disability.like"
            autoId={`${autoId}.like`}
            options={data.allTimePcs.map((one) => [one.clientPayComponentId.entityKey, one.name])}
          />
        </>
      )}
    </EditDialog>
  );
}
