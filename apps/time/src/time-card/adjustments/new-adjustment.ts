import { isRefusal } from '@vandrel/framework/sent-once';
import type { TimeAccount } from '@vandrel/time/account';
import { transactions } from '@vandrel/time/codes';
import type { AdjustmentChange } from '@vandrel/time/pay-adjustments';
import type { WallClock } from '@vandrel/time/records';

/** Money that is entered once is paid once: where an answer gets lost, what is there tells whether the entry has arrived. */
export class NewAdjustment {
  /** Where the last try may have arrived, and what was there before it. */
  private tried: { day: WallClock; known: readonly number[] } | undefined;

  constructor(private readonly account: TimeAccount) {}

  get isInDoubt(): boolean {
    return this.tried !== undefined;
  }

  async send(change: AdjustmentChange): Promise<void> {
    const id = await this.findArrived();
    const day = change.PayAdjustmentDate;
    if (id === undefined) this.tried = { day, known: await this.idsOn(day) };
    try {
      // It may have been changed since the first try.
      const entry = id === undefined ? change : { ...change, PayAdjustmentDataID: id };
      await this.account.call('EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA', entry, {
        transaction: transactions.EE_ADD_PAY_ADJUSTMENT,
      });
    } catch (error) {
      if (id !== undefined) throw error;
      if (isRefusal(error)) this.tried = undefined;
      if (!(await this.findArrived().catch(() => undefined))) throw error;
    }
    this.tried = undefined;
  }

  private async findArrived(): Promise<number | undefined> {
    const { tried } = this;
    return tried && (await this.idsOn(tried.day)).find((id) => !tried.known.includes(id));
  }
  private async idsOn(day: WallClock): Promise<number[]> {
    const { value } = await this.account.call('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', { StartDate: day, EndDate: day });
    return value.map((one) => one.PayAdjustmentDataID);
  }
}
