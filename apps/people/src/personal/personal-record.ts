import type { Day } from '@vandrel/core/day';
import { firstRecordDay } from '@vandrel/people/codes';
import type { PersonalChangeRequest, PersonalData, UserRecord, WorkerRecord } from '@vandrel/people/records';

/** What held on one day: as one who works there, and as a user of the portal. */
export interface Personal {
  worker?: WorkerRecord;
  user?: UserRecord;
}

/** Somebody's personal data by date, and the date that is looked at. */
export interface PersonalRecord {
  /** Left out for somebody who is only a user. */
  workerEffectivity?: Readonly<Record<Day, WorkerRecord>>;
  today: Day;
  selectedDate: Day;
  todaySelected: boolean;
  selectedPersonal: Personal;
  /** What held before that. */
  previousPersonal?: Personal;
  /** Until it is decided, nobody can change the record. */
  changeRequest?: PersonalChangeRequest;
}

/** `today` is that of the browser. */
export function recordFrom(
  { identity, user, workerEffectivity }: PersonalData,
  changeRequest: PersonalChangeRequest | undefined,
  today: Day,
): PersonalRecord {
  const isOnlyUser = !identity?.weid && Boolean(identity?.ueid);
  const record: PersonalRecord = {
    ...(!isOnlyUser && {
      workerEffectivity: Object.fromEntries(Object.entries(workerEffectivity ?? {}).filter(([, worker]) => worker)),
      changeRequest,
    }),
    today,
    selectedDate: '',
    todaySelected: false,
    selectedPersonal: { user },
  };
  return recordOnDate(record, today);
}

/** The same record, as it was or will be on a day. */
export function recordOnDate(record: PersonalRecord, selectedDate: Day): PersonalRecord {
  if (record.selectedDate === selectedDate) return record;
  const { workerEffectivity = {}, selectedPersonal, today } = record;
  const { user } = selectedPersonal;
  const days = Object.keys(workerEffectivity).sort();
  // Of somebody who is still to begin there may be no record before that day: then the first one holds.
  const at = Math.max(
    0,
    days.findLastIndex((day) => day <= selectedDate),
  );
  const [worker, previous] = [days[at], days[at - 1]].map((day) => day && workerEffectivity[day]) as (WorkerRecord | undefined)[];
  return {
    ...record,
    selectedDate,
    todaySelected: selectedDate === today,
    selectedPersonal: { worker, user },
    previousPersonal: previous && { worker: previous, user },
  };
}

/** Those on which something has changed or will, and today. With one only, there is nothing to choose. */
export function datesOf({ workerEffectivity = {}, today }: PersonalRecord): Day[] {
  const days = Object.keys(workerEffectivity).filter((day) => day !== firstRecordDay);
  return [...new Set([...days, today])].sort();
}
