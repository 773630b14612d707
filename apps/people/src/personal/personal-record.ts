import type { Day } from '@vandrel/core/day';
import { firstRecordDay } from '@vandrel/people/codes';
import type {
  PersonalChangeRequest,
  PersonalData,
  UserRecord,
  WorkerRecord,
} from '@vandrel/people/records';

/** A person's data on one day, both as a worker and as a user of the portal. */
export interface Personal {
  worker?: WorkerRecord;
  user?: UserRecord;
}

/** A person's data by date, with the selected date. */
export interface PersonalRecord {
  /** Missing for a person who only has a user account. */
  workerEffectivity?: Readonly<Record<Day, WorkerRecord>>;
  today: Day;
  selectedDate: Day;
  todaySelected: boolean;
  selectedPersonal: Personal;
  /** The data before the last change. */
  previousPersonal?: Personal;
  /** While a change is pending, the record can't be edited. */
  changeRequest?: PersonalChangeRequest;
}

/** Creates a record from the data of the service. `today` is the date of the user's browser. */
export function recordFrom(
  { identity, user, workerEffectivity }: PersonalData,
  { today, changeRequest }: { today: Day; changeRequest?: PersonalChangeRequest },
): PersonalRecord {
  const isOnlyUser = !identity?.weid && Boolean(identity?.ueid);
  const record: PersonalRecord = {
    ...(!isOnlyUser && {
      workerEffectivity: Object.fromEntries(
        Object.entries(workerEffectivity ?? {}).filter(([, worker]) => worker),
      ),
      changeRequest,
    }),
    today,
    selectedDate: '',
    todaySelected: false,
    selectedPersonal: { user },
  };
  return recordOnDate(record, today);
}

export function recordOnDate(record: PersonalRecord, selectedDate: Day): PersonalRecord {
  if (record.selectedDate === selectedDate) return record;
  const { workerEffectivity = {}, selectedPersonal, today } = record;
  const { user } = selectedPersonal;
  const days = Object.keys(workerEffectivity).sort();
  // For new employees, the first record may begin later than the selected date. It is then used
  // nevertheless.
  const index = Math.max(
    0,
    days.findLastIndex((day) => day <= selectedDate),
  );
  const worker = workerEffectivity[days[index] ?? ''];
  const previousWorker = workerEffectivity[days[index - 1] ?? ''];
  return {
    ...record,
    selectedDate,
    todaySelected: selectedDate === today,
    selectedPersonal: { worker, user },
    previousPersonal: previousWorker && { worker: previousWorker, user },
  };
}

/**
 * Returns the days on which something has changed or will change, and today. If it returns only one
 * day, there is nothing to select.
 */
export function datesOf({ workerEffectivity = {}, today }: PersonalRecord): Day[] {
  const days = Object.keys(workerEffectivity).filter((day) => day !== firstRecordDay);
  return [...new Set([...days, today])].sort();
}
