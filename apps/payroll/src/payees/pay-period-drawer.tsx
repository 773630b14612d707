import { isDay, yearOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { PayPeriod, PayPeriodChange } from '@vandrel/payroll/records';
import { changePayPeriod } from '@vandrel/payroll/saving';
import { payrollService } from '@vandrel/payroll/service';
import { runInAction } from 'mobx';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.editPayPeriod';
const days = ['startDate', 'endDate', 'checkDate'] as const;

const changeOf = ({ description, startDate, endDate, checkDate }: PayPeriod): PayPeriodChange => ({
  description: description ?? '',
  startDate: startDate?.day ?? '',
  endDate: endDate?.day ?? '',
  checkDate: checkDate?.day ?? '',
});

async function save(change: PayPeriodChange): Promise<void> {
  if (change.endDate < change.startDate) throw objection('payroll.payees.period.order');
  const state = inject(PayrollState);
  const { key } = state;
  await state.mustBeOpen();
  const payPeriod = await inject(PayEntryStateManager).reloadOnFailure(
    changePayPeriod(key, change),
  );
  // Another payroll has been opened meanwhile.
  if (!state.isOpen(key)) return;
  runInAction(() => {
    state.storePayPeriod(payPeriod);
  });
}

/**
 * True if the new check date is in another year. Taxes and year-end forms depend on the check date.
 */
function isOtherYear(checkDate: PayPeriodChange['checkDate']): boolean {
  const { year } = inject(PayrollState).selectedPayPeriod?.checkDate ?? {};
  return year !== undefined && isDay(checkDate) && yearOf(checkDate) !== year;
}

const createEdit = () =>
  new EditDrawer<PayPeriodChange>({
    open: () => changeOf(inject(PayrollState).selectedPayPeriod!),
    loadCurrent: async () => {
      const payPeriod = await payrollService.payPeriod(inject(PayrollState).key);
      return changeOf(payPeriod);
    },
    save,
    toast: 'payroll.payees.period.saved',
  });

export function EditPayPeriodDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.payees.period"
      subtitle="payroll.payees.period.text"
    >
      {({ checkDate }) => (
        <>
          <QelField
            {...edit.field('description')}
            autoId={`${autoId}.description`}
            label="payroll.payees.period.description"
          />
          {days.map((day) => (
            <QelField
              key={day}
              {...edit.field(day)}
              type="date"
              required
              autoId={`${autoId}.${day}`}
              label={`payroll.payees.period.${day}` satisfies Key}
              error="payroll.payees.period.missing"
            />
          ))}
          {isOtherYear(checkDate) && (
            <QelAlert
              status="WARNING"
              text={text('payroll.payees.period.otherYear', yearOf(checkDate))}
            />
          )}
        </>
      )}
    </EditDrawerFrame>
  );
}
