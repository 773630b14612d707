import { oneByOne } from '@vandrel/framework/queue';
import type { TimeAccount } from '@vandrel/time/account';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { moveShift } from '@vandrel/time/schedule-client';
import { observable, runInAction } from 'mobx';

interface Change {
  shift: ScheduleShift;
  /** How many had been saved with it. */
  saved?: number;
}

/**
 * Shifts where somebody has put them. Until one has been saved, and a schedule that was asked for after that is there, it stands over
 * the one that was read.
 */
export class ShiftChanges {
  private readonly changes = observable.map<number, Change>([], { deep: false });
  /** A service may give a shift another id when it is moved: the first one by the last one, and the other way round. */
  private readonly keys = new Map<number, number>();
  private readonly ids = new Map<number, number>();
  private readonly saves = oneByOne();
  /** How many have been saved so far. */
  count = 0;

  constructor(private readonly account: TimeAccount) {}

  /** By which a shift is known for as long as it is looked at. */
  readonly keyOf = (id: number): number => this.keys.get(id) ?? id;

  /** `saved`: how many changes had been saved when the shifts were asked for. */
  over(shifts: readonly ScheduleShift[], saved: number): ScheduleShift[] {
    return shifts.map((shift) => {
      const change = this.changes.get(this.keyOf(shift.ScheduleID));
      const isNewer = change && (change.saved === undefined || change.saved > saved);
      return isNewer ? { ...change.shift, ScheduleID: shift.ScheduleID } : shift;
    });
  }

  /** Shows it there at once. When the service refuses, it is back where it was, and this rejects. Answers whether nobody has moved it since. */
  async save(shift: ScheduleShift): Promise<boolean> {
    const key = this.keyOf(shift.ScheduleID);
    const change: Change = { shift };
    const isLast = () => this.changes.get(key) === change;
    runInAction(() => this.changes.set(key, change));
    try {
      const id = await this.saves(() => moveShift(this.account, { ScheduleID: this.ids.get(key) ?? key }, shift));
      if (id) {
        this.ids.set(key, id);
        this.keys.set(id, key);
      }
      this.count += 1;
      change.saved = this.count;
    } catch (error) {
      runInAction(() => isLast() && this.changes.delete(key));
      throw error;
    }
    return isLast();
  }
}
