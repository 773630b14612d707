import { addDays, type DayRange, daysBetween } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import { isEqual, pick, sortBy } from 'es-toolkit';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { dayIn, endOf, startOf, timeOfDay } from '../clock/clock';
import { payTypes } from '../codes/codes';
import { isBookedAs } from '../labor-levels/labor-levels';
import { rowsWithTimes, type UserId, type WorkDetails } from '../records/records';
import type { MeasuredStep } from '../step/step';
import type {
  MealOrBreakChange,
  ScheduleShift,
  SelectedLevels,
  ShiftIdentity,
  ShiftSegment,
  TransferChange,
} from './schedule';
import { type EditedShift, isBooked, mealStartAndEnd, timeOf, wallClockOf } from './segments';

export interface ShiftEntry extends EditedShift<ShiftSegment> {
  userId: UserId;
  /**
   * 0 for details that the user hasn't chosen. Then work is booked on the employee's usual unit.
   */
  details: WorkDetails;
  note: string;
}

const detailsOf = ({
  LLDetailID,
  JCDetailID,
  LDDetailID,
}: Pick<ShiftSegment, 'LLDetailID' | 'JCDetailID' | 'LDDetailID'>): WorkDetails => ({
  LaborLevelDetailID: LLDetailID,
  JobCostingDetailID: JCDetailID,
  LaborDistributionDetailID: LDDetailID,
});
const detailsOfShift = (shift: ScheduleShift): WorkDetails => ({
  ...detailsOf(shift),
  LaborLevelDetailID: shift.DeepestAssignedLLDetailID,
});
export const levelsOf = ({
  LaborLevelDetailID,
  JobCostingDetailID,
  LaborDistributionDetailID,
}: WorkDetails): SelectedLevels => ({
  SelectedLLDetailID: LaborLevelDetailID,
  SelectedJCDetailID: JobCostingDetailID,
  SelectedLDDetailID: LaborDistributionDetailID,
});
export const workDetailsOfLevels = ({
  SelectedLLDetailID,
  SelectedJCDetailID,
  SelectedLDDetailID,
}: SelectedLevels): WorkDetails => ({
  LaborLevelDetailID: SelectedLLDetailID,
  JobCostingDetailID: SelectedJCDetailID,
  LaborDistributionDetailID: SelectedLDDetailID,
});

/**
 * Converts a shift for the form. `to` replaces its times, for example if the user has just dragged
 * it.
 */
export function entryOf(
  shift: ScheduleShift,
  to: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'> = shift,
): ShiftEntry {
  const startDay = dayIn(to.StartDateTime);
  const segments = rowsWithTimes(shift.WorkerScheduleDetailList).map((stored, id) => ({
    id,
    stored,
    isTransfer: stored.PayTypeID === payTypes.TRANSFER,
    start: timeOfDay(stored.StartDateTime),
    end: timeOfDay(stored.EndDateTime),
    day: daysBetween(startDay, dayIn(stored.StartDateTime)),
    details: detailsOf(stored),
  }));
  return {
    userId: shift.UserID,
    startDay,
    start: timeOfDay(to.StartDateTime),
    endDay: dayIn(to.EndDateTime),
    end: timeOfDay(to.EndDateTime),
    meals: segments
      .filter(({ isTransfer }) => !isTransfer)
      .map(({ isTransfer: _, ...meal }) => ({
        ...meal,
        isBreak: meal.stored.PayTypeID === payTypes.BREAK,
      })),
    transfers: segments
      .filter(({ isTransfer }) => isTransfer)
      .map(({ isTransfer: _, end: _end, ...transfer }) => transfer),
    details: detailsOfShift(shift),
    note: shift.Note ?? '',
  };
}

const identityOf = (stored?: ShiftSegment) => ({
  ID: stored?.ScheduleDetailID ?? 0,
  ScheduleDetailID: stored?.ScheduleDetailID ?? 0,
  ScheduleDetailDraftID: stored?.ScheduleDetailDraftID ?? 0,
});

/** Returns all segments of the shift, and those that were deleted. */
function segmentsOf(
  entry: ShiftEntry,
  before?: ScheduleShift,
): { MealsOrBreaks: MealOrBreakChange[]; Transfers: TransferChange[] } {
  // In a draft, a segment is only identified by both ids together.
  const nameOf = (stored: ShiftSegment) =>
    `${stored.ScheduleDetailID}_${stored.ScheduleDetailDraftID}`;
  const kept = new Set(
    [...entry.meals, ...entry.transfers].flatMap(({ stored }) => (stored ? nameOf(stored) : [])),
  );
  const gone = rowsWithTimes(before?.WorkerScheduleDetailList).filter(
    (stored) => !kept.has(nameOf(stored)),
  );
  const removed = (stored: ShiftSegment) => ({
    ...identityOf(stored),
    ...levelsOf(detailsOf(stored)),
    IsDeleted: true,
  });
  const isTransfer = ({ PayTypeID }: ShiftSegment) => PayTypeID === payTypes.TRANSFER;
  return {
    MealsOrBreaks: [
      ...entry.meals.map((meal) => {
        const { start, end } = mealStartAndEnd(entry, meal);
        return {
          ...identityOf(meal.stored),
          ...levelsOf(meal.details),
          IsDeleted: false,
          IsBreak: meal.isBreak,
          StartDateTime: start,
          EndDateTime: end,
          OverrideLaborLevel: isBooked(meal.details),
        };
      }),
      ...gone
        .filter((stored) => !isTransfer(stored))
        .map((stored) => ({
          ...removed(stored),
          IsBreak: stored.PayTypeID === payTypes.BREAK,
          StartDateTime: stored.StartDateTime,
          EndDateTime: stored.EndDateTime,
          OverrideLaborLevel: false,
        })),
    ],
    Transfers: [
      ...entry.transfers.map((transfer) => ({
        ...identityOf(transfer.stored),
        ...levelsOf(transfer.details),
        IsDeleted: false,
        TransferStartTime: timeOf(entry, transfer),
      })),
      ...gone
        .filter(isTransfer)
        .map((stored) => ({ ...removed(stored), TransferStartTime: stored.StartDateTime })),
    ],
  };
}

/**
 * Returns the parts of an entry that the service stores, without ids. So that entries can be
 * compared.
 */
function standingOf(entry: ShiftEntry) {
  const meals = entry.meals.map((meal) => ({
    ...mealStartAndEnd(entry, meal),
    isBreak: meal.isBreak,
    details: meal.details,
  }));
  const transfers = entry.transfers.map((transfer) => ({
    start: timeOf(entry, transfer),
    details: transfer.details,
  }));
  return { ...entry, meals: sortBy(meals, ['start']), transfers: sortBy(transfers, ['start']) };
}
function isSame(entry: ShiftEntry, shift: ScheduleShift): boolean {
  const wanted = standingOf(entry);
  const found = standingOf(entryOf(shift));
  const places = ({ details, meals, transfers }: typeof wanted) => [
    details,
    ...[...meals, ...transfers].map((one) => one.details),
  ];
  const rest = ({ startDay, start, endDay, end, note, meals, transfers }: typeof wanted) => [
    [startDay, start, endDay, end, note.trim()],
    meals.map((meal) => [meal.start, meal.end, meal.isBreak]),
    transfers.map((transfer) => transfer.start),
  ];
  return (
    isEqual(rest(wanted), rest(found)) &&
    places(wanted).every((details, index) => isBookedAs(details, places(found)[index]!))
  );
}

/** Returns the published shifts. With `withDrafts`, changed shifts are returned as their drafts. */
export async function shiftsOf(
  account: TimeAccount,
  people: readonly UserId[],
  { from, to }: DayRange,
  withDrafts = false,
  step?: MeasuredStep,
): Promise<ScheduleShift[]> {
  const asked = {
    RangeStartDate: startOf(from),
    RangeEndDate: endOf(to),
    EmployeeUserIDList: people,
  };
  const name = withDrafts
    ? 'GET_WORKER_SCHEDULE_WITH_DRAFTS'
    : 'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE';
  const { WorkerScheduleList } = await account.call(name, asked, step);
  return rowsWithTimes(WorkerScheduleList);
}

/**
 * Saves a shift, and returns its new ids if the service sends them. A draft takes effect when it is
 * published.
 */
export async function sendShift(
  account: TimeAccount,
  entry: ShiftEntry,
  before: ScheduleShift | undefined,
  { isDraft = false, step }: { isDraft?: boolean; step?: MeasuredStep } = {},
): Promise<Partial<ShiftIdentity>> {
  const fields = {
    EmployeeUserId: entry.userId,
    Note: entry.note.trim(),
    ...levelsOf(entry.details),
    ...segmentsOf(entry, before),
    ...(!isDraft && { IsPublished: true }),
  };
  const start = wallClockOf(entry.startDay, entry.start);
  const end = wallClockOf(entry.endDay, entry.end);
  return before
    ? account.call(
        'ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT',
        {
          ...fields,
          ScheduleID: before.ScheduleID,
          ScheduleDraftID: before.ScheduleDraftID,
          NewShiftStart: start,
          NewShiftEnd: end,
          OrgIsModified: !isEqual(entry.details, detailsOfShift(before)),
        },
        step,
      )
    : account.call(
        'ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT',
        { ...fields, ShiftStartDateTime: start, ShiftEndDateTime: end },
        step,
      );
}

/**
 * Without ids, the service replaces the shift's saved meals, breaks and transfers. After a save,
 * they may have new ids that the form doesn't know.
 */
const withoutIds = (entry: ShiftEntry): ShiftEntry => ({
  ...entry,
  meals: entry.meals.map((meal) => ({ ...meal, stored: undefined })),
  transfers: entry.transfers.map((transfer) => ({ ...transfer, stored: undefined })),
});

/**
 * Returns the current version of a shift. Returns `undefined` if it was deleted or given to another
 * employee.
 */
export async function readCurrentShift(
  account: TimeAccount,
  seen: ScheduleShift,
  withDrafts?: boolean,
): Promise<ScheduleShift | undefined> {
  const day = dayIn(seen.StartDateTime);
  const found = await shiftsOf(
    account,
    [seen.UserID],
    { from: addDays(day, -7), to: addDays(day, 7) },
    withDrafts,
  );
  // The list contains the draft of a changed shift instead of the published one. A new draft has no
  // `ScheduleID`, and gets a new id when it is published.
  const id = seen.ScheduleID ? 'ScheduleID' : 'ScheduleDraftID';
  return (
    found.find((one) => one[id] === seen[id]) ??
    (seen.ScheduleID ? undefined : found.find((one) => isSame(entryOf(seen), one)))
  );
}

/**
 * Splits an entry into the parts that several people can change independently. The times and the
 * segments form one part, as they depend on each other.
 */
function partsOf(entry: ShiftEntry) {
  const { userId, details, note, ...rest } = standingOf(entry);
  return {
    userId,
    details,
    note,
    when: [pick(rest, ['startDay', 'start', 'endDay', 'end', 'meals', 'transfers'])],
  };
}

/**
 * Saves an added or changed shift. Keep the same object while the drawer is open. Then a retry
 * after a lost response doesn't create a second shift or meal. Changes that a colleague has made
 * since `before` are kept. If both have changed the same part, the user is told before it is
 * overwritten.
 */
export class IdempotentShiftSave extends IdempotentRequest {
  private readonly known = new KnownRecord<ShiftEntry | undefined>(undefined);
  private parts: KnownRecord<ReturnType<typeof partsOf>> | undefined = undefined;

  async save(
    account: TimeAccount,
    edited: ShiftEntry,
    before: ScheduleShift | undefined,
    how: { isDraft?: boolean; step?: MeasuredStep } = {},
  ): Promise<void> {
    const sent = this.known.unanswered as readonly ShiftEntry[];
    let change = { entry: edited, before };
    if (before) {
      const found = await readCurrentShift(account, before, how.isDraft);
      // A colleague has given the shift to another employee. Saving it now would take it back from
      // them.
      if (!found && sent.length === 0) throw objection('vandrel.app.time.admin.schedule.changed');
      const now = found ?? before;
      // The current version may come from an earlier request of this drawer whose response was
      // lost.
      const isOurs = sent.some((one) => isSame(one, now));
      if (!isOurs && !isSame(entryOf(before), now))
        change = { entry: this.joined(edited, before, now), before: now };
      else if (now.ScheduleDraftID !== before.ScheduleDraftID)
        change = { entry: withoutIds(edited), before: now };
    }
    const { entry } = change;
    for (const former of sent.filter((one) => !isEqual(one, entry))) {
      // An earlier request may have created the shift, and the user has edited the form since. Then
      // the created shift is changed.
      const found = await shiftsOf(
        account,
        [former.userId],
        { from: former.startDay, to: former.endDay },
        how.isDraft,
      );
      const arrived = found.find(
        (shift) => shift.UserID === former.userId && isSame(former, shift),
      );
      if (arrived) change = { entry: withoutIds(entry), before: arrived };
    }
    const days = { from: entry.startDay, to: entry.endDay };
    const isIn = (shifts: readonly ScheduleShift[]) =>
      shifts.some((shift) => shift.UserID === entry.userId && isSame(entry, shift));
    const isThere = async () => {
      if (isIn(await shiftsOf(account, [entry.userId], days, how.isDraft))) return true;
      if (
        how.isDraft ||
        !isIn((await shiftsOf(account, [entry.userId], days, true).catch(undefinedIfMissing)) ?? [])
      )
        return false;
      // Some services make every change a draft. Then the shift has to be published, or employees
      // wouldn't see it.
      const day = { RangeStartDate: startOf(entry.startDay), RangeEndDate: endOf(entry.startDay) };
      await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', {
        ...day,
        EmployeeUserIDList: [entry.userId],
      });
      return true;
    };
    const send = async () => {
      const { ScheduleDraftID } = await sendShift(account, change.entry, change.before, how);
      if (how.isDraft || ScheduleDraftID === 0) return;
      // The shift is saved. If the next step fails, a retry must not save it again.
      this.isInDoubt = true;
      await isThere();
    };
    await this.known.send(entry, () => this.send(send, isThere));
  }

  private joined(edited: ShiftEntry, before: ScheduleShift, now: ScheduleShift): ShiftEntry {
    const ours = partsOf(edited);
    const theirs = entryOf(now);
    this.parts ??= new KnownRecord(partsOf(entryOf(before)));
    this.parts.unanswered = (this.known.unanswered as readonly ShiftEntry[]).map(partsOf);
    const { userId, details, note, when } = this.parts.merged(partsOf(theirs), ours);
    return withoutIds({ ...(when === ours.when ? edited : theirs), userId, details, note });
  }
}
