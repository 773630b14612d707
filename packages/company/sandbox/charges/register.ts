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

/** A job or labor assignment, as the sample services for payroll and time use it. */
export interface JobOrAssignment {
  id: string;
  name: string;
  endDate?: CalendarDate;
  /** The state in which it is taxed. Missing if the company hasn't chosen one. */
  taxState?: string;
  shift?: string;
}

/** Stores records under keys that it assigns itself. */
export class JobOrAssignmentRegister<T extends Kept> {
  private readonly recordsById = new Map<string, Keyed<T>>();
  private lastNumber = 0;

  /** `letter` is the first letter of all keys. */
  constructor(
    private readonly letter: string,
    private readonly nameOf: (record: T) => string,
  ) {}

  get records(): Keyed<T>[] {
    return [...this.recordsById.values()];
  }
  find(key: EntityKey | undefined): Keyed<T> | undefined {
    return this.recordsById.get(key?.entityKey ?? '');
  }

  jobOrAssignment(id: string): JobOrAssignment | undefined {
    const record = this.recordsById.get(id);
    return record && this.toJobOrAssignment(record);
  }
  /** Returns the records that were valid on at least one day between the two. */
  validBetween(first: Day, last: Day): JobOrAssignment[] {
    const isOpen = ({ startDate, endDate }: T) =>
      (!endDate || endDate.day >= first) && (!startDate || startDate.day <= last);
    return this.records.filter(isOpen).map(this.toJobOrAssignment);
  }

  /** Ends a record after this day. If it would end before it has started, it is deleted. */
  end(record: Keyed<T>, { year, month, date }: CalendarDate): Keyed<T> {
    const endDate = new CalendarDate(year, month, date);
    const ended = { ...record, endDate };
    if (record.startDate && endDate.day < record.startDate.day)
      this.recordsById.delete(record.primaryId.entityKey);
    else this.recordsById.set(record.primaryId.entityKey, ended);
    return ended;
  }

  /** Adds a record, or replaces the one with the same key. */
  protected keep(record: T): Keyed<T> {
    if (!record.primaryId) this.lastNumber += 1;
    const primaryId = record.primaryId ?? { entityKey: `${this.letter}${this.lastNumber}` };
    const kept = { ...record, primaryId };
    this.recordsById.set(primaryId.entityKey, kept);
    return kept;
  }

  private readonly toJobOrAssignment = (record: Keyed<T>): JobOrAssignment => ({
    id: record.primaryId.entityKey,
    name: this.nameOf(record),
    endDate: record.endDate,
    taxState: record.taxStates?.stateType.id,
    shift: record.shift?.name,
  });
}
