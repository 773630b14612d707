import type { Day, DayRange } from '@vandrel/core/day';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { recordNow, type TimeAccount } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import { bookedOn, isBookedAs } from '@vandrel/time/labor-levels';
import type { AdjustmentChange, EmployeePayAdjustment } from '@vandrel/time/pay-adjustments';
import type { WallClock } from '@vandrel/time/records';
import { measuredStep } from '@vandrel/time/step';

const save = 'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA';

/** Money that is entered once is paid once, also where it is changed after a try that may have arrived. */
export const newAdjustment = (account: TimeAccount) =>
  new WrittenOnce<AdjustmentChange, EmployeePayAdjustment | undefined>({
    async create(change, requestId) {
      const tags = ['employee', 'AddPayAdjustmentData'];
      await measuredStep('AddPayAdjustmentData [TimeApp TimeCard]', transactions.EE_ADD_PAY_ADJUSTMENT, tags, (step) =>
        account.value(save, change, { ...step, requestId }),
      );
      return undefined;
    },
    find: ({ PayAdjustmentDate }) => readDay(account, PayAdjustmentDate),
    isIt,
    idOf: ({ PayAdjustmentDataID }) => PayAdjustmentDataID,
    change: async ({ PayAdjustmentDataID }, change) => {
      await changeAdjustment(account, PayAdjustmentDataID, change);
      return undefined;
    },
  });

export const changeAdjustment = (account: TimeAccount, PayAdjustmentDataID: number, change: AdjustmentChange): Promise<void> =>
  new SingleEntry().send(
    () => account.value(save, { ...change, PayAdjustmentDataID }),
    async () =>
      (await readDay(account, change.PayAdjustmentDate)).some(
        (one) => one.PayAdjustmentDataID === PayAdjustmentDataID && isIt(one, change) && isBookedAs(bookedOn(change), bookedOn(one)),
      ),
  );

export const readDays = (account: TimeAccount, { start, end }: Record<'start' | 'end', Day>): Promise<EmployeePayAdjustment[]> =>
  account.rows('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', { StartDate: startOf(start), EndDate: startOf(end) });
const readDay = (account: TimeAccount, day: WallClock) => readDays(account, { start: dayIn(day), end: dayIn(day) });

/** As it is by now. */
export function findAdjustment(
  account: TimeAccount,
  { PayAdjustmentDataID, PayAdjustmentDate }: EmployeePayAdjustment,
): Promise<EmployeePayAdjustment | undefined> {
  const day = dayIn(PayAdjustmentDate);
  const read = ({ from, to }: DayRange) => readDays(account, { start: from, end: to });
  return recordNow({ from: day, to: day }, read, (one) => one.PayAdjustmentDataID === PayAdjustmentDataID);
}

/** With the same figure, on that day. */
export const hasSame = async (account: TimeAccount, change: AdjustmentChange): Promise<boolean> =>
  (await readDay(account, change.PayAdjustmentDate)).some((one) => isSame(one, change));

const isIt = (one: EmployeePayAdjustment, change: AdjustmentChange) => (one.Notes ?? '') === change.Notes && isSame(one, change);

const isSame = ({ PayAdjustmentID, Unit }: EmployeePayAdjustment, change: AdjustmentChange) =>
  PayAdjustmentID === change.PayAdjustmentID &&
  // Some may not see figures.
  (Unit ?? change.Unit.asNumber()) === change.Unit.asNumber();
