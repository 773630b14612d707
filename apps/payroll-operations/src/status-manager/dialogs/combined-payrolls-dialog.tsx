import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { userInfo } from '@vandrel/framework/user';
import { accountNumberText, payrollStatusText } from '../grid/cells';
import { MessageList } from '../messages-area';
import { PayrollAction, type PayrollInfo } from '../records';
import { measureDialogRequest, rethrowRemoteError, statusManagerService } from '../remote';
import type { Key } from '../texts/en';
import type { PayrollDialogData } from './payroll-dialogs';

const combinedWith = ({ client, payrollId }: PayrollInfo) =>
  measureDialogRequest({ status: PayrollAction.VIEW_COMBINED_PAYROLLS }, () =>
    statusManagerService
      .combined({ payrollId, accountNumber: client.accountNumber, userGuid: userInfo().guid })
      .catch(rethrowRemoteError('Failed to retrieve pay periods from the psm remote')),
  );

export function CombinedPayrollsDialog({ data: { payroll } }: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const dates = useDates();
  const { load } = useController(() => loadOnce(() => combinedWith(payroll)));
  return (
    <DialogFrame title={text('psm.combined.title', payroll.client.name)}>
      <QelLoad load={load}>
        {({ data = [], payrollManagerMessages = [] }) => (
          <>
            <MessageList messages={payrollManagerMessages} />
            {data.length === 0 && <QelEmptyStateMessage title="psm.combined.none" />}
            <QelCardList>
              {data.map(
                ({
                  client = payroll.client,
                  checkDate,
                  payPeriodCheckDate = checkDate,
                  ...one
                }) => (
                  <li key={one.payPeriodId}>
                    <strong>
                      {client.name} {accountNumberText(client.accountNumber)}
                    </strong>
                    {(one.startDate || one.endDate) && (
                      <span>
                        {text('psm.combined.period')}: {dates.period(one)}
                      </span>
                    )}
                    <span>
                      {[
                        payPeriodCheckDate &&
                          `${text('psm.column.checkDate')}: ${dates.day(payPeriodCheckDate)}`,
                        payrollStatusText(one),
                      ]
                        .filter(Boolean)
                        .join(' · ')}
                    </span>
                  </li>
                ),
              )}
            </QelCardList>
          </>
        )}
      </QelLoad>
    </DialogFrame>
  );
}
