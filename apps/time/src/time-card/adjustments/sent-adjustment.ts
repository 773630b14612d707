import type { Day, DayRange } from '@vandrel/core/day';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { findCurrentRecord, type TimeAccount } from '@vandrel/time/account';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import { isBookedAs, workDetailsOfBooking } from '@vandrel/time/labor-levels';
import type { EmployeePayAdjustment, PayAdjustmentChange } from '@vandrel/time/pay-adjustments';
import type { WallClock } from '@vandrel/time/records';
import { measureStep } from '@vandrel/time/step';

const save = 'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA';

/**
 * Returns the request that adds an adjustment. Retries never pay it twice, even if the user changes
 * it between two tries.
 */
export const newAdjustmentSave = (account: TimeAccount) =>
  new IdempotentSave<PayAdjustmentChange, EmployeePayAdjustment | undefined>({
    async create(change, requestId) {
      const tags = ['employee', 'AddPayAdjustmentData'];
      await measureStep(
        'AddPayAdjustmentData [TimeApp TimeCard]',
        measuredTransactions.EE_ADD_PAY_ADJUSTMENT,
        tags,
        (step) => account.value(save, change, { ...step, requestId }),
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

export const changeAdjustment = (
  account: TimeAccount,
  PayAdjustmentDataID: number,
  change: PayAdjustmentChange,
): Promise<void> =>
  new IdempotentRequest().send(
    () => account.value(save, { ...change, PayAdjustmentDataID }),
    async () => {
      const adjustments = await readDay(account, change.PayAdjustmentDate);
      return adjustments.some(
        (one) =>
          one.PayAdjustmentDataID === PayAdjustmentDataID &&
          isIt(one, change) &&
          isBookedAs(workDetailsOfBooking(change), workDetailsOfBooking(one)),
      );
    },
  );

export const readAdjustments = (
  account: TimeAccount,
  { start, end }: Record<'start' | 'end', Day>,
): Promise<EmployeePayAdjustment[]> =>
  account.rows('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', {
    StartDate: dayStartWallClock(start),
    EndDate: dayStartWallClock(end),
  });
const readDay = (account: TimeAccount, day: WallClock) =>
  readAdjustments(account, { start: dayIn(day), end: dayIn(day) });

export function readCurrentAdjustment(
  account: TimeAccount,
  { PayAdjustmentDataID, PayAdjustmentDate }: EmployeePayAdjustment,
): Promise<EmployeePayAdjustment | undefined> {
  const day = dayIn(PayAdjustmentDate);
  const read = ({ from, to }: DayRange) => readAdjustments(account, { start: from, end: to });
  return findCurrentRecord(
    { from: day, to: day },
    read,
    (one) => one.PayAdjustmentDataID === PayAdjustmentDataID,
  );
}

/** Returns true if the day already has an adjustment with the same value. */
export const hasSame = async (
  account: TimeAccount,
  change: PayAdjustmentChange,
): Promise<boolean> => {
  const adjustments = await readDay(account, change.PayAdjustmentDate);
  return adjustments.some((one) => isSame(one, change));
};

const isIt = (one: EmployeePayAdjustment, change: PayAdjustmentChange) =>
  (one.Notes ?? '') === change.Notes && isSame(one, change);

const isSame = ({ PayAdjustmentID, Unit }: EmployeePayAdjustment, change: PayAdjustmentChange) =>
  PayAdjustmentID === change.PayAdjustmentID &&
  // Some users can't see the value, so a missing one counts as equal.
  (Unit ?? change.Unit.asNumber()) === change.Unit.asNumber();
