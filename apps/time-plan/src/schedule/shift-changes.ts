import { oneByOne } from '@vandrel/framework/queue';
import type { ScheduleShift, ShiftIdentity } from '@vandrel/time/schedule';
import { observable } from 'mobx';

interface Change {
  /** Undefined once the shift is deleted. */
  shift: ScheduleShift | undefined;
  /** The value of `savedCount` right after this change was saved. */
  savedCountAfter?: number;
}

/** Saves a shift and returns how it is stored now. `lastStored` is how it was stored before. */
type Send<Stored> = (shift: ScheduleShift, lastStored: Stored | undefined) => Promise<Stored>;

interface ChangeOptions<Stored> {
  /** The number of changes that were saved when the user's schedule was requested. */
  savedCountAtRequest?: number;
  /** The shift in that schedule, which is newer than older changes. */
  shiftBefore?: Stored;
  /** Rejects if the change must not be saved. */
  ask?(): Promise<unknown>;
}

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
  private readonly storedShifts = new Map<string, Stored>();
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
   * Returns true if a schedule doesn't contain the latest change of the shift yet.
   * `savedCountAtRequest` is the number of changes that were saved when the schedule was requested.
   */
  isAhead(shift: ShiftIdentity, savedCountAtRequest: number): boolean {
    const change = this.changes.get(this.keyOf(shift));
    return (
      change !== undefined &&
      (change.savedCountAfter === undefined || change.savedCountAfter > savedCountAtRequest)
    );
  }
  /** Resolves when all running changes are saved or refused. */
  settled(): Promise<void> {
    return this.saves(() => undefined);
  }
  /**
   * Returns how the shift is stored after all running changes. Undefined if the loaded schedule is
   * up to date, or if the changes were refused.
   */
  async storedOf(shift: ShiftIdentity, savedCountAtRequest = 0): Promise<Stored | undefined> {
    if (!this.isAhead(shift, savedCountAtRequest)) return undefined;
    await this.settled();
    return this.isAhead(shift, savedCountAtRequest)
      ? this.storedShifts.get(this.keyOf(shift))
      : undefined;
  }
  withChanges(shifts: readonly ScheduleShift[], savedCountAtRequest: number): ScheduleShift[] {
    return shifts.flatMap((shift) => {
      if (!this.isAhead(shift, savedCountAtRequest)) return shift;
      const { ScheduleID, ScheduleDraftID } = shift;
      const changed = this.changes.get(this.keyOf(shift))!.shift;
      return changed ? { ...changed, ScheduleID, ScheduleDraftID } : [];
    });
  }
  /** Call this after the shift was deleted. */
  remove(shift: ShiftIdentity): void {
    this.savedCount += 1;
    this.changes.set(this.keyOf(shift), { shift: undefined, savedCountAfter: this.savedCount });
  }

  /**
   * Shows the change immediately and saves it. If the service or `ask` refuses, the old state
   * returns and this rejects. Returns true if the shift wasn't changed again meanwhile.
   */
  async save(
    shift: ScheduleShift,
    { savedCountAtRequest = 0, shiftBefore, ask }: ChangeOptions<Stored> = {},
  ): Promise<boolean> {
    const key = this.keyOf(shift);
    const change: Change = { shift };
    const formerChange = this.changes.get(key);
    const isSeen =
      formerChange?.savedCountAfter !== undefined &&
      formerChange.savedCountAfter <= savedCountAtRequest;
    const isLast = () => this.changes.get(key) === change;
    this.changes.set(key, change);
    try {
      const storedShift = await this.saves(async () => {
        await ask?.();
        const lastStored = isSeen ? undefined : this.storedShifts.get(key);
        return this.send(shift, lastStored ?? shiftBefore);
      });
      this.storedShifts.set(key, storedShift);
      this.keys.set(idTextOf(storedShift), key);
      this.savedCount += 1;
      change.savedCountAfter = this.savedCount;
    } catch (error) {
      if (isLast()) this.changes.delete(key);
      throw error;
    }
    return isLast();
  }
}
