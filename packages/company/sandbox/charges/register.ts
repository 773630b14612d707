import type { Day } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import type { EntityKey, Shift, TaxState } from '../../src/records/records';

interface Kept {
  primaryId?: EntityKey;
  startDate?: CalendarDate;
  endDate?: CalendarDate;
  taxStates?: TaxState | null;
  shift?: Shift | null;
}
type Keyed<T> = T & { primaryId: EntityKey };

/** What pay and time are charged to, as payroll and time know it. */
export interface Charge {
  id: string;
  name: string;
  endDate?: CalendarDate;
  /** Where it is taxed, if somebody has said so. */
  taxState?: string;
  /** The name of the one that it is worked in. */
  shift?: string;
}

/** Records by the keys that they get here. */
export class ChargeRegister<T extends Kept> {
  private readonly kept = new Map<string, Keyed<T>>();
  private lastNumber = 0;

  /** `letter`: what its keys begin with. */
  constructor(
    private readonly letter: string,
    private readonly nameOf: (record: T) => string,
  ) {}

  get records(): Keyed<T>[] {
    return [...this.kept.values()];
  }
  find(key: EntityKey | undefined): Keyed<T> | undefined {
    return this.kept.get(key?.entityKey ?? '');
  }

  charge(id: string): Charge | undefined {
    const record = this.kept.get(id);
    return record && this.chargeOf(record);
  }
  /** Those on which somebody can have worked between two days. */
  chargesBetween(first: Day, last: Day): Charge[] {
    const isOpen = ({ startDate, endDate }: T) => (!endDate || endDate.day >= first) && (!startDate || startDate.day <= last);
    return this.records.filter(isOpen).map(this.chargeOf);
  }

  /** Nobody can be paid for it after that day. One that would end before it has begun goes altogether. */
  end(record: Keyed<T>, { year, month, date }: CalendarDate): Keyed<T> {
    const endDate = new CalendarDate(year, month, date);
    const ended = { ...record, endDate };
    if (record.startDate && endDate.day < record.startDate.day) this.kept.delete(record.primaryId.entityKey);
    else this.kept.set(record.primaryId.entityKey, ended);
    return ended;
  }

  /** In place of the one with the same key. */
  protected keep(record: T): Keyed<T> {
    this.lastNumber += record.primaryId ? 0 : 1;
    const primaryId = record.primaryId ?? { entityKey: `${this.letter}${this.lastNumber}` };
    const kept = { ...record, primaryId };
    this.kept.set(primaryId.entityKey, kept);
    return kept;
  }

  private readonly chargeOf = (record: Keyed<T>): Charge => ({
    id: record.primaryId.entityKey,
    name: this.nameOf(record),
    endDate: record.endDate,
    taxState: record.taxStates?.stateType.id,
    shift: record.shift?.name,
  });
}
