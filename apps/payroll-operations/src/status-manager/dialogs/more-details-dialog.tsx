import type { DialogProps } from '@vandrel/framework/dialogs';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { choiceText, holdReasons } from '../choices';
import {
  accountNumberText,
  branchOf,
  holdSetByText,
  holdSetDay,
  nameOf,
  payrollStatusText,
} from '../grid/cells';
import { hasTimeDelay } from '../rules';
import type { Key } from '../texts/en';
import type { PayrollDialogData } from './payroll-dialogs';

export function MoreDetailsDialog({ data: { payroll } }: DialogProps<PayrollDialogData>) {
  const text = useText<Key>();
  const dates = useDates();
  const { client, payrollTimeDelayExpirationTs: until } = payroll;
  return (
    <DialogFrame title="psm.more.title">
      <Facts>
        <Fact label="psm.column.company">{client.name}</Fact>
        <Fact label="psm.more.account">{accountNumberText(client.accountNumber)}</Fact>
        <Fact label="psm.more.payroll">{payroll.payrollId}</Fact>
        <Fact label="psm.column.checkDate">{dates.day(payroll.payPeriodCheckDate)}</Fact>
        <Fact label="psm.column.status">{payrollStatusText(payroll)}</Fact>
        <Fact label="psm.more.delay">{hasTimeDelay(payroll) && dates.moment(until, 'medium')}</Fact>
        <Fact label="psm.more.holds">
          {payroll.activeHoldTypes?.map((type) => choiceText(holdReasons, type, text)).join(', ')}
        </Fact>
        <Fact label="psm.column.setBy">{holdSetByText(payroll)}</Fact>
        <Fact label="psm.column.setOn">{dates.day(holdSetDay(payroll))}</Fact>
        <Fact label="psm.column.branch">{branchOf(payroll)}</Fact>
        <Fact label="psm.column.specialist">{nameOf(payroll.primarySpecialist)}</Fact>
        <Fact label="psm.column.submittedBy">{nameOf(payroll.payrollLastSubmittedBy)}</Fact>
        <Fact label="psm.column.leader">{nameOf(payroll.workGroupLeader)}</Fact>
        <Fact label="psm.more.peo">
          {payroll.isPEOPayroll !== undefined &&
            text(payroll.isPEOPayroll ? 'psm.more.yes' : 'psm.more.no')}
        </Fact>
      </Facts>
    </DialogFrame>
  );
}
