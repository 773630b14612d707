import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { userInfo } from '@vandrel/framework/user';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import { PayrollAction, type PayrollInfo } from '../records';
import { measureDialogRequest, rethrowRemoteError, statusManagerService } from '../remote';
import type { Key } from '../texts/en';
import type { PayrollDialogData } from './payroll-dialogs';

/** Loads the wire transfer that has to arrive before the payroll is paid. */
const loadWireTransfer = ({ client, payrollId, payPeriodCheckDate: checkdate }: PayrollInfo) =>
  measureDialogRequest({ status: PayrollAction.VIEW_WIRE_TRANSFER_INFO }, () =>
    statusManagerService
      .wire({
        accountNumber: client.accountNumber,
        userGuid: userInfo().guid,
        payrollId,
        checkdate,
      })
      .catch(rethrowRemoteError('Failed to retrieve wire hold information from the psm remote')),
  );

export function WireTransferDialog({ data: { payroll } }: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => loadOnce(() => loadWireTransfer(payroll)));
  return (
    <DialogFrame title={text('psm.wire.title', payroll.client.name)}>
      <QelLoad load={load}>
        {(wire) => (
          <Facts>
            <Fact label="psm.wire.amount">
              {qelBigDecimalToCurrency(bigDecimalOf(wire.amount))}
            </Fact>
            <Fact label="psm.wire.dueDate">{dates.day(wire.dueDate)}</Fact>
            <Fact label="psm.wire.standing">
              {wire.hasArrived !== undefined &&
                text(wire.hasArrived ? 'psm.wire.arrived' : 'psm.wire.awaited')}
            </Fact>
            <Fact label="psm.wire.reference">{wire.reference}</Fact>
            <Fact label="psm.wire.bank">{wire.bankName}</Fact>
            <Fact label="psm.wire.routing">{wire.routingNumber}</Fact>
            <Fact label="psm.wire.account">{wire.accountNumber}</Fact>
          </Facts>
        )}
      </QelLoad>
    </DialogFrame>
  );
}
