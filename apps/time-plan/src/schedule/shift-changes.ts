import { oneByOne } from '@vandrel/framework/queue';
import type { ScheduleShift, ShiftIdentity } from '@vandrel/time/schedule';
import { observable } from 'mobx';

interface Change {
  /** Undefined once the shift is deleted. */
  shift: ScheduleShift | undefined;
  /** The value of `savedCount` right after this change was saved. */
  saved?: number;
}

/** Saves a shift and returns how it is stored now. `last` is how it was stored before. */
type Send<Stored> = (shift: ScheduleShift, last: Stored | undefined) => Promise<Stored>;

const idTextOf = ({ ScheduleID, ScheduleDraftID }: ShiftIdentity) =>
  `${ScheduleID}_${ScheduleDraftID}`;

/**
 * Keeps the user's changes to shifts and applies them to the loaded schedule. A change is dropped
 * when a schedule arrives that was requested after the change was saved.
 */
export class ShiftChanges<Stored extends ShiftIdentity = ShiftIdentity> {
  private readonly changes = observable.map<string, Change>([], { deep: false });
  /**
   * A service can give a shift new ids when it is moved. These maps lead from the last id to the
   * first one, and from the first id to the stored shift.
   */
  private readonly keys = new Map<string, string>();
  private readonly stored = new Map<string, Stored>();
  private readonly saves = oneByOne();
  savedCount = 0;

  constructor(private readonly send: Send<Stored>) {}

  /**
   * Returns the key of a shift. It stays the same while the schedule is open, even if the ids
   * change.
   */
  readonly keyOf = (shift: ShiftIdentity): string =>
    this.keys.get(idTextOf(shift)) ?? idTextOf(shift);

  /**
   * Returns true if a schedule doesn't contain the latest change of the shift yet. `saved` is the
   * number of changes that were saved when the schedule was requested.
   */
  isAhead(shift: ShiftIdentity, saved: number): boolean {
    const change = this.changes.get(this.keyOf(shift));
    return change !== undefined && (change.saved === undefined || change.saved > saved);
  }
  /** Resolves when all running changes are saved or refused. */
  settled(): Promise<void> {
    return this.saves(() => undefined);
  }
  /**
   * Returns how the shift is stored after all running changes. Undefined if the loaded schedule is
   * up to date, or if the changes were refused.
   */
  async storedOf(shift: ShiftIdentity, saved = 0): Promise<Stored | undefined> {
    if (!this.isAhead(shift, saved)) return undefined;
    await this.settled();
    return this.isAhead(shift, saved) ? this.stored.get(this.keyOf(shift)) : undefined;
  }
  withChanges(shifts: readonly ScheduleShift[], saved: number): ScheduleShift[] {
    return shifts.flatMap((shift) => {
      if (!this.isAhead(shift, saved)) return shift;
      const { ScheduleID, ScheduleDraftID } = shift;
      const changed = this.changes.get(this.keyOf(shift))!.shift;
      return changed ? { ...changed, ScheduleID, ScheduleDraftID } : [];
    });
  }
  /** Call this after the shift was deleted. */
  remove(shift: ShiftIdentity): void {
    this.savedCount += 1;
    this.changes.set(this.keyOf(shift), { shift: undefined, saved: this.savedCount });
  }

  /**
   * Shows the change immediately and saves it. If the service or `ask` refuses, the old state
   * returns and this rejects. Returns true if the shift wasn't changed again meanwhile. `seen` is
   * the number of changes that were saved when the user's schedule was requested. `before` is the
   * shift in that schedule, which is newer than older changes.
   */
  async save(
    shift: ScheduleShift,
    { seen = 0, before, ask }: { seen?: number; before?: Stored; ask?(): Promise<unknown> } = {},
  ): Promise<boolean> {
    const key = this.keyOf(shift);
    const change: Change = { shift };
    const former = this.changes.get(key);
    const isSeen = former?.saved !== undefined && former.saved <= seen;
    const isLast = () => this.changes.get(key) === change;
    this.changes.set(key, change);
    try {
      const stored = await this.saves(async () => {
        await ask?.();
        const lastStored = isSeen ? undefined : this.stored.get(key);
        return this.send(shift, lastStored ?? before);
      });
      this.stored.set(key, stored);
      this.keys.set(idTextOf(stored), key);
      this.savedCount += 1;
      change.saved = this.savedCount;
    } catch (error) {
      if (isLast()) this.changes.delete(key);
      throw error;
    }
    return isLast();
  }
}
