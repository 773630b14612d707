import { addDays, type DayRange, daysBetween } from '@vandrel/core/day';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { KnownRecord } from '@vandrel/framework/known-record';
import { compact, isEqual, omit, partition, pick, sortBy } from 'es-toolkit';
import { type TimeAccount, undefinedIfMissing } from '../account/account';
import { dayIn, timeOfDay } from '../clock/clock';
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
import { rangeParamsOf } from './schedule-client';
import {
  type EditedShift,
  isBooked,
  mealStartAndEnd,
  transferTimeOf,
  wallClockOf,
} from './segments';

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

const isTransfer = ({ PayTypeID }: ShiftSegment) => PayTypeID === payTypes.TRANSFER;
const isBreak = ({ PayTypeID }: ShiftSegment) => PayTypeID === payTypes.BREAK;

/**
 * Converts a shift for the form. `to` replaces its times, for example if the user has just dragged
 * it.
 */
export function entryOf(
  shift: ScheduleShift,
  to: Pick<ScheduleShift, 'StartDateTime' | 'EndDateTime'> = shift,
): ShiftEntry {
  const startDay = dayIn(to.StartDateTime);
  const segments = rowsWithTimes(shift.WorkerScheduleDetailList).map((storedSegment, id) => ({
    id,
    storedSegment,
    start: timeOfDay(storedSegment.StartDateTime),
    day: daysBetween(startDay, dayIn(storedSegment.StartDateTime)),
    details: detailsOf(storedSegment),
  }));
  const [transfers, mealSegments] = partition(segments, ({ storedSegment }) =>
    isTransfer(storedSegment),
  );
  return {
    userId: shift.UserID,
    startDay,
    start: timeOfDay(to.StartDateTime),
    endDay: dayIn(to.EndDateTime),
    end: timeOfDay(to.EndDateTime),
    meals: mealSegments.map((meal) => ({
      ...meal,
      end: timeOfDay(meal.storedSegment.EndDateTime),
      isBreak: isBreak(meal.storedSegment),
    })),
    transfers,
    details: detailsOfShift(shift),
    note: shift.Note ?? '',
  };
}

/** The ids of a saved segment. For a new one, they are 0. */
const idsOf = (storedSegment?: ShiftSegment) => ({
  ID: storedSegment?.ScheduleDetailID ?? 0,
  ScheduleDetailID: storedSegment?.ScheduleDetailID ?? 0,
  ScheduleDetailDraftID: storedSegment?.ScheduleDetailDraftID ?? 0,
});

/** Returns all segments of the shift, and those that were deleted. */
function segmentsOf(
  entry: ShiftEntry,
  storedShift?: ScheduleShift,
): { MealsOrBreaks: MealOrBreakChange[]; Transfers: TransferChange[] } {
  const currentMeals = entry.meals.map((meal): MealOrBreakChange => {
    const { start, end } = mealStartAndEnd(entry, meal);
    return {
      ...idsOf(meal.storedSegment),
      ...levelsOf(meal.details),
      IsDeleted: false,
      IsBreak: meal.isBreak,
      StartDateTime: start,
      EndDateTime: end,
      OverrideLaborLevel: isBooked(meal.details),
    };
  });
  const currentTransfers = entry.transfers.map(
    (transfer): TransferChange => ({
      ...idsOf(transfer.storedSegment),
      ...levelsOf(transfer.details),
      IsDeleted: false,
      TransferStartTime: transferTimeOf(entry, transfer),
    }),
  );
  const [deletedTransfers, deletedMeals] = partition(
    deletedSegmentsOf(entry, storedShift),
    isTransfer,
  );
  const deletionOf = (segment: ShiftSegment) => ({
    ...idsOf(segment),
    ...levelsOf(detailsOf(segment)),
    IsDeleted: true,
  });
  return {
    MealsOrBreaks: [
      ...currentMeals,
      ...deletedMeals.map((meal) => ({
        ...deletionOf(meal),
        IsBreak: isBreak(meal),
        StartDateTime: meal.StartDateTime,
        EndDateTime: meal.EndDateTime,
        OverrideLaborLevel: false,
      })),
    ],
    Transfers: [
      ...currentTransfers,
      ...deletedTransfers.map((transfer) => ({
        ...deletionOf(transfer),
        TransferStartTime: transfer.StartDateTime,
      })),
    ],
  };
}

function deletedSegmentsOf(entry: ShiftEntry, storedShift?: ScheduleShift): ShiftSegment[] {
  // In a draft, a segment is only identified by both ids together.
  const keyOf = ({ ScheduleDetailID, ScheduleDetailDraftID }: ShiftSegment) =>
    `${ScheduleDetailID}_${ScheduleDetailDraftID}`;
  const storedSegments = compact(
    [...entry.meals, ...entry.transfers].map(({ storedSegment }) => storedSegment),
  );
  const keptKeys = new Set(storedSegments.map(keyOf));
  const segmentsBefore = rowsWithTimes(storedShift?.WorkerScheduleDetailList);
  return segmentsBefore.filter((segment) => !keptKeys.has(keyOf(segment)));
}

/** Returns the parts of an entry that the service stores, without ids, to compare entries. */
function storedPartsOf(entry: ShiftEntry) {
  const meals = entry.meals.map((meal) => ({
    ...mealStartAndEnd(entry, meal),
    isBreak: meal.isBreak,
    details: meal.details,
  }));
  const transfers = entry.transfers.map((transfer) => ({
    start: transferTimeOf(entry, transfer),
    details: transfer.details,
  }));
  return { ...entry, meals: sortBy(meals, ['start']), transfers: sortBy(transfers, ['start']) };
}
function isSame(entry: ShiftEntry, shift: ScheduleShift): boolean {
  const editedParts = storedPartsOf(entry);
  const savedParts = storedPartsOf(entryOf(shift));
  const timesAndNoteOf = (parts: typeof editedParts) => ({
    ...pick(parts, ['startDay', 'start', 'endDay', 'end']),
    note: parts.note.trim(),
    meals: parts.meals.map((meal) => omit(meal, ['details'])),
    transfers: parts.transfers.map(({ start }) => start),
  });
  if (!isEqual(timesAndNoteOf(editedParts), timesAndNoteOf(savedParts))) return false;
  // The booking is compared separately, as the service fills in details that the user left open.
  const allDetailsOf = ({ details, meals, transfers }: typeof editedParts) =>
    [{ details }, ...meals, ...transfers].map((part) => part.details);
  const savedDetails = allDetailsOf(savedParts);
  return allDetailsOf(editedParts).every((details, index) =>
    isBookedAs(details, savedDetails[index]!),
  );
}

/** Loads the published shifts. With `withDrafts`, changed shifts are returned as their drafts. */
export async function readShifts(
  account: TimeAccount,
  people: readonly UserId[],
  days: DayRange,
  { withDrafts = false, step }: { withDrafts?: boolean; step?: MeasuredStep } = {},
): Promise<ScheduleShift[]> {
  const operation = withDrafts
    ? 'GET_WORKER_SCHEDULE_WITH_DRAFTS'
    : 'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE';
  const query = { ...rangeParamsOf(days), EmployeeUserIDList: people };
  const { WorkerScheduleList } = await account.call(operation, query, step);
  return rowsWithTimes(WorkerScheduleList);
}

interface ShiftSaveOptions {
  /** If true, the shift isn't published yet. */
  isDraft?: boolean;
  step?: MeasuredStep;
}

/**
 * Saves a shift, and returns its new ids if the service sends them. A draft takes effect when it is
 * published.
 */
export async function sendShift(
  account: TimeAccount,
  entry: ShiftEntry,
  storedShift: ScheduleShift | undefined,
  { isDraft = false, step }: ShiftSaveOptions = {},
): Promise<Partial<ShiftIdentity>> {
  const fields = {
    EmployeeUserId: entry.userId,
    Note: entry.note.trim(),
    ...levelsOf(entry.details),
    ...segmentsOf(entry, storedShift),
    ...(!isDraft && { IsPublished: true }),
  };
  const start = wallClockOf(entry.startDay, entry.start);
  const end = wallClockOf(entry.endDay, entry.end);
  if (!storedShift) {
    const addRequest = { ...fields, ShiftStartDateTime: start, ShiftEndDateTime: end };
    return account.call('ADMIN.SCHEDULE.ADD_SCHEDULE_SHIFT', addRequest, step);
  }
  const editRequest = {
    ...fields,
    ScheduleID: storedShift.ScheduleID,
    ScheduleDraftID: storedShift.ScheduleDraftID,
    NewShiftStart: start,
    NewShiftEnd: end,
    OrgIsModified: !isEqual(entry.details, detailsOfShift(storedShift)),
  };
  return account.call('ADMIN.SCHEDULE.EDIT_SCHEDULE_SHIFT', editRequest, step);
}

/**
 * Without ids, the service replaces the shift's saved meals, breaks and transfers. After a save,
 * they may have new ids that the form doesn't know.
 */
const withoutIds = (entry: ShiftEntry): ShiftEntry => ({
  ...entry,
  meals: entry.meals.map((meal) => ({ ...meal, storedSegment: undefined })),
  transfers: entry.transfers.map((transfer) => ({ ...transfer, storedSegment: undefined })),
});

/**
 * Returns the current version of a shift. Returns `undefined` if it was deleted or given to another
 * employee.
 */
export async function readCurrentShift(
  account: TimeAccount,
  seenShift: ScheduleShift,
  { withDrafts }: { withDrafts?: boolean } = {},
): Promise<ScheduleShift | undefined> {
  const day = dayIn(seenShift.StartDateTime);
  const weeksAround = { from: addDays(day, -7), to: addDays(day, 7) };
  const shifts = await readShifts(account, [seenShift.UserID], weeksAround, { withDrafts });
  // The list contains the draft of a changed shift instead of the published one. A new draft has no
  // `ScheduleID`, and gets a new id when it is published.
  if (seenShift.ScheduleID)
    return shifts.find(({ ScheduleID }) => ScheduleID === seenShift.ScheduleID);
  return (
    shifts.find(({ ScheduleDraftID }) => ScheduleDraftID === seenShift.ScheduleDraftID) ??
    shifts.find((shift) => isSame(entryOf(seenShift), shift))
  );
}

/**
 * Splits an entry into the parts that several people can change independently. The times and the
 * segments form one part, as they depend on each other.
 */
function partsOf(entry: ShiftEntry) {
  const { userId, details, note, ...rest } = storedPartsOf(entry);
  return {
    userId,
    details,
    note,
    // In a list, so that merging treats it as one value.
    when: [pick(rest, ['startDay', 'start', 'endDay', 'end', 'meals', 'transfers'])],
  };
}

async function findSavedShift(
  account: TimeAccount,
  entry: ShiftEntry,
  options: { withDrafts?: boolean },
): Promise<ScheduleShift | undefined> {
  const { userId, startDay, endDay } = entry;
  const shifts = await readShifts(account, [userId], { from: startDay, to: endDay }, options);
  return shifts.find((shift) => shift.UserID === userId && isSame(entry, shift));
}

/**
 * Returns false if the shift isn't saved. Some services make every change a draft. Then this also
 * publishes the shift, or employees wouldn't see it.
 */
async function ensurePublished(
  account: TimeAccount,
  entry: ShiftEntry,
  { isDraft }: ShiftSaveOptions,
): Promise<boolean> {
  const saved = await findSavedShift(account, entry, { withDrafts: isDraft });
  if (saved) return true;
  if (isDraft) return false;
  const draft = await findSavedShift(account, entry, { withDrafts: true }).catch(
    undefinedIfMissing,
  );
  if (!draft) return false;
  await account.call('ADMIN.SCHEDULE.PUBLISH_DRAFTED_WORKER_SCHEDULES', {
    ...rangeParamsOf({ from: entry.startDay, to: entry.startDay }),
    EmployeeUserIDList: [entry.userId],
  });
  return true;
}

interface ShiftChange {
  entry: ShiftEntry;
  /** The saved shift that is changed. Undefined for a new one. */
  storedShift: ScheduleShift | undefined;
}

/**
 * Saves an added or changed shift. Keep the same object while the drawer is open. Then a retry
 * after a lost response doesn't create a second shift or meal. Changes that a colleague has made
 * since the shift was loaded are kept. If both have changed the same part, the user is told before
 * it is overwritten.
 */
export class IdempotentShiftSave extends IdempotentRequest {
  private readonly knownEntry = new KnownRecord<ShiftEntry | undefined>(undefined);
  private knownParts: KnownRecord<ReturnType<typeof partsOf>> | undefined = undefined;

  async save(
    account: TimeAccount,
    edited: ShiftEntry,
    loadedShift: ScheduleShift | undefined,
    options: ShiftSaveOptions = {},
  ): Promise<void> {
    const merged = loadedShift
      ? await this.mergedWithColleagues(account, edited, loadedShift, options)
      : { entry: edited, storedShift: loadedShift };
    const { entry } = merged;
    const change = (await this.changeOfCreatedShift(account, entry, options)) ?? merged;
    const isSaved = () => ensurePublished(account, entry, options);
    const send = async () => {
      const { ScheduleDraftID } = await sendShift(
        account,
        change.entry,
        change.storedShift,
        options,
      );
      const isPublished = ScheduleDraftID === 0;
      if (options.isDraft || isPublished) return;
      // The shift is saved. If the next step fails, a retry must not save it again.
      this.isInDoubt = true;
      await isSaved();
    };
    await this.knownEntry.send(entry, () => this.send(send, isSaved));
  }

  /** The entries that were sent before, but whose responses were lost. */
  private get unanswered(): readonly ShiftEntry[] {
    return this.knownEntry.unanswered as readonly ShiftEntry[];
  }

  /** Returns the edited shift with the changes that a colleague has made since it was loaded. */
  private async mergedWithColleagues(
    account: TimeAccount,
    edited: ShiftEntry,
    loadedShift: ScheduleShift,
    { isDraft }: ShiftSaveOptions,
  ): Promise<ShiftChange> {
    const found = await readCurrentShift(account, loadedShift, { withDrafts: isDraft });
    // A colleague has given the shift to another employee. Saving it now would take it back from
    // them.
    if (!found && this.unanswered.length === 0)
      throw objection('vandrel.app.time.admin.schedule.changed');
    const current = found ?? loadedShift;
    const isFromEarlierRequest = this.unanswered.some((entry) => isSame(entry, current));
    const hasColleagueChanged = !isFromEarlierRequest && !isSame(entryOf(loadedShift), current);
    if (hasColleagueChanged)
      return { entry: this.joined(edited, loadedShift, current), storedShift: current };
    const hasNewIds = current.ScheduleDraftID !== loadedShift.ScheduleDraftID;
    return hasNewIds
      ? { entry: withoutIds(edited), storedShift: current }
      : { entry: edited, storedShift: loadedShift };
  }

  /**
   * An earlier request may have created the shift although its response was lost, and the user has
   * edited the form since. Then this returns the change of the created shift.
   */
  private async changeOfCreatedShift(
    account: TimeAccount,
    entry: ShiftEntry,
    { isDraft }: ShiftSaveOptions,
  ): Promise<ShiftChange | undefined> {
    let change: ShiftChange | undefined;
    const otherVersions = this.unanswered.filter((version) => !isEqual(version, entry));
    for (const version of otherVersions) {
      const created = await findSavedShift(account, version, { withDrafts: isDraft });
      if (created) change = { entry: withoutIds(entry), storedShift: created };
    }
    return change;
  }

  private joined(
    edited: ShiftEntry,
    loadedShift: ScheduleShift,
    currentShift: ScheduleShift,
  ): ShiftEntry {
    const editedParts = partsOf(edited);
    const currentEntry = entryOf(currentShift);
    this.knownParts ??= new KnownRecord(partsOf(entryOf(loadedShift)));
    this.knownParts.unanswered = this.unanswered.map(partsOf);
    const { userId, details, note, when } = this.knownParts.merged(
      partsOf(currentEntry),
      editedParts,
    );
    return withoutIds({
      ...(when === editedParts.when ? edited : currentEntry),
      userId,
      details,
      note,
    });
  }
}
