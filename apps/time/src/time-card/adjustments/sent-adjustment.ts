import type { Day, DayRange } from '@vandrel/core/day';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { recordNow, type TimeAccount } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { transactions } from '@vandrel/time/codes';
import { bookedOn, isBookedAs } from '@vandrel/time/labor-levels';
import type { AdjustmentChange, EmployeePayAdjustment } from '@vandrel/time/pay-adjustments';
import type { WallClock } from '@vandrel/time/records';

const save = 'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA';

/** Money that is entered once is paid once, also where it is changed after a try that may have arrived. */
export const newAdjustment = (account: TimeAccount) =>
  new WrittenOnce<AdjustmentChange, EmployeePayAdjustment | undefined>({
    async create(change, requestId) {
      const transaction = transactions.EE_ADD_PAY_ADJUSTMENT;
      const txid = Tracker.generateUUID();
      const tags = ['employee', 'AddPayAdjustmentData'];
      const record = { category: 'TimeApp', tags, criticalTransaction: criticalTransaction(transaction, txid) };
      await measured('AddPayAdjustmentData [TimeApp TimeCard]', record, () =>
        account.value(save, change, { transaction, txid, requestId }),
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
