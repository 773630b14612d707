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
import { type CombinedPayPeriod, PayrollAction, type PayrollInfo } from '../records';
import { measureDialogRequest, rethrowRemoteError, statusManagerService } from '../remote';
import type { Key } from '../texts/en';
import type { PayrollDialogData } from './payroll-dialogs';

const loadCombinedPayPeriods = ({ client, payrollId }: PayrollInfo) =>
  measureDialogRequest({ status: PayrollAction.VIEW_COMBINED_PAYROLLS }, () =>
    statusManagerService
      .combined({ payrollId, accountNumber: client.accountNumber, userGuid: userInfo().guid })
      .catch(rethrowRemoteError('Failed to retrieve pay periods from the psm remote')),
  );

export function CombinedPayrollsDialog({ data: { payroll } }: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce(() => loadCombinedPayPeriods(payroll)));
  return (
    <DialogFrame title={text('psm.combined.title', payroll.client.name)}>
      <QelLoad load={load}>
        {({ data = [], payrollManagerMessages = [] }) => (
          <>
            <MessageList messages={payrollManagerMessages} />
            {data.length === 0 && <QelEmptyStateMessage title="psm.combined.none" />}
            <QelCardList>
              {data.map((payPeriod) => (
                <CombinedPayroll
                  key={payPeriod.payPeriodId}
                  payPeriod={payPeriod}
                  client={payPeriod.client ?? payroll.client}
                />
              ))}
            </QelCardList>
          </>
        )}
      </QelLoad>
    </DialogFrame>
  );
}

interface CombinedPayrollProps {
  payPeriod: CombinedPayPeriod;
  client: Partial<PayrollInfo['client']>;
}

function CombinedPayroll({ payPeriod, client }: CombinedPayrollProps) {
  const text = useText<Key>();
  const dates = useDates();
  const checkDate = payPeriod.payPeriodCheckDate ?? payPeriod.checkDate;
  const checkDateText = checkDate && `${text('psm.column.checkDate')}: ${dates.day(checkDate)}`;
  return (
    <li>
      <strong>
        {client.name} {accountNumberText(client.accountNumber)}
      </strong>
      {(payPeriod.startDate || payPeriod.endDate) && (
        <span>
          {text('psm.combined.period')}: {dates.period(payPeriod)}
        </span>
      )}
      <span>{[checkDateText, payrollStatusText(payPeriod)].filter(Boolean).join(' · ')}</span>
    </li>
  );
}
