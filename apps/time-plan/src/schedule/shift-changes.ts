import { oneByOne } from '@vandrel/framework/queue';
import type { ScheduleShift, ShiftIdentity } from '@vandrel/time/schedule';
import { observable } from 'mobx';

interface Change {
  /** None once it is deleted. */
  shift: ScheduleShift | undefined;
  /** How many had been saved with it. */
  saved?: number;
}

/** As it was stored last; while nobody has changed it here, as it was `before`. Answers how it is stored from now on. */
type Send<Stored> = (shift: ScheduleShift, last: Stored | undefined) => Promise<Stored>;

const nameOf = ({ ScheduleID, ScheduleDraftID }: ShiftIdentity) => `${ScheduleID}_${ScheduleDraftID}`;

/**
 * Shifts where somebody has put them. Until one has been saved, and a schedule that was asked for after that is there, it stands over
 * the one that was read.
 */
export class ShiftChanges<Stored extends ShiftIdentity = ShiftIdentity> {
  private readonly changes = observable.map<string, Change>([], { deep: false });
  /** A service may give a shift other ids when it is moved: its first name by the last one, and its last form by the first name. */
  private readonly keys = new Map<string, string>();
  private readonly stored = new Map<string, Stored>();
  private readonly saves = oneByOne();
  /** How many have been saved so far. */
  savedCount = 0;

  constructor(private readonly send: Send<Stored>) {}

  /** By which a shift is known for as long as it is looked at. */
  readonly keyOf = (shift: ShiftIdentity): string => this.keys.get(nameOf(shift)) ?? nameOf(shift);

  /** Whether a schedule doesn’t know yet where it is. `saved`: how many changes had been saved when that was asked for. */
  isAhead(shift: ShiftIdentity, saved: number): boolean {
    const change = this.changes.get(this.keyOf(shift));
    return change !== undefined && (change.saved === undefined || change.saved > saved);
  }
  /** Once those that are on their way have arrived, or are refused. */
  settled(): Promise<void> {
    return this.saves(() => undefined);
  }
  /** How it is stored after the changes that are on their way. None where a schedule knows, or they are refused. */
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
  /** It has been deleted. */
  remove(shift: ShiftIdentity): void {
    this.savedCount += 1;
    this.changes.set(this.keyOf(shift), { shift: undefined, saved: this.savedCount });
  }

  /**
   * Shows it there at once. When the service refuses, it is back where it was, and this rejects. Answers whether nobody has moved it since.
   * `seen`: how many had been saved when the schedule was asked for in which it was seen. That knows better how it is stored than older changes.
   * `ask` comes before it is sent, and can refuse it, too.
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
        return this.send(shift, (isSeen ? undefined : this.stored.get(key)) ?? before);
      });
      this.stored.set(key, stored);
      this.keys.set(nameOf(stored), key);
      this.savedCount += 1;
      change.saved = this.savedCount;
    } catch (error) {
      if (isLast()) this.changes.delete(key);
      throw error;
    }
    return isLast();
  }
}
