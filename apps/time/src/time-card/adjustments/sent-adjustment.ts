import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import { transactions } from '@vandrel/time/codes';
import type { AdjustmentChange, EmployeePayAdjustment } from '@vandrel/time/pay-adjustments';
import type { WallClock } from '@vandrel/time/records';

/** A pay adjustment on its way to the service. Money that is entered once is paid once, also where it is changed after a try that may have arrived. */
export class SentAdjustment {
  /** Without an answer so far. */
  private lost: AdjustmentChange | undefined;
  /** What there was on its day before it was sent: somebody may enter others meanwhile, in another window. */
  private before: readonly number[] = [];

  constructor(
    private readonly account: TimeAccount,
    /** None for a new one, until it is known to be there. */
    private id?: number,
  ) {}

  get isInDoubt(): boolean {
    return this.lost !== undefined;
  }

  async send(change: AdjustmentChange): Promise<void> {
    if (this.lost) this.id ??= await this.find(this.lost);
    if (this.id === undefined) this.before = (await this.recordsOn(change.PayAdjustmentDate)).map((one) => one.PayAdjustmentDataID);
    this.lost = change;
    await new SingleEntry().send(
      () => this.save(change),
      async () => (await this.find(change)) !== undefined,
    );
    this.lost = undefined;
  }

  private save(change: AdjustmentChange): Promise<unknown> {
    const { account, id: PayAdjustmentDataID } = this;
    const operation = 'EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA';
    if (PayAdjustmentDataID !== undefined) return account.call(operation, { ...change, PayAdjustmentDataID });
    const [transaction, txid] = [transactions.EE_ADD_PAY_ADJUSTMENT, Tracker.generateUUID()];
    const tags = ['employee', 'AddPayAdjustmentData'];
    const record = { category: 'TimeApp', tags, criticalTransaction: criticalTransaction(transaction, txid) };
    return measured('AddPayAdjustmentData [TimeApp TimeCard]', record, () => account.call(operation, change, { transaction, txid }));
  }

  private async find(change: AdjustmentChange): Promise<number | undefined> {
    const isIt = ({ PayAdjustmentDataID: id, PayAdjustmentID, Unit, Notes }: EmployeePayAdjustment) =>
      (this.id === undefined ? !this.before.includes(id) : id === this.id) &&
      PayAdjustmentID === change.PayAdjustmentID &&
      Notes === change.Notes &&
      // Some may not see figures.
      (Unit ?? change.Unit.asNumber()) === change.Unit.asNumber();
    return (await this.recordsOn(change.PayAdjustmentDate)).find(isIt)?.PayAdjustmentDataID;
  }
  private async recordsOn(day: WallClock): Promise<EmployeePayAdjustment[]> {
    const { value } = await this.account.call('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', { StartDate: day, EndDate: day });
    return value;
  }
}
