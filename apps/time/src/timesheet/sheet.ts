import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import type { TimeAccount } from '@vandrel/time/account';
import { dayStartWallClock, timeOfDay } from '@vandrel/time/clock';
import { unassigned } from '@vandrel/time/codes';
import {
  bookingOf,
  type LaborLevels,
  loadLaborLevels,
  orgDetailsOf,
} from '@vandrel/time/labor-levels';
import { isOpenDay } from '@vandrel/time/periods';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import {
  type AutofillResult,
  type EntryFields,
  fieldsOf,
  payTypesOn,
  type TimesheetDetail,
  type TimesheetPayType,
} from '@vandrel/time/timesheets';
import { groupBy, pick, sumBy } from 'es-toolkit';
import { type ObservableMap, observable } from 'mobx';
import type { CardWithTimesheet } from '../time-card/timesheet-editing';
import { SheetDay } from './sheet-day';
import { SheetEntry } from './sheet-entry';

interface SheetSource
  extends Pick<
    CardWithTimesheet,
    'view' | 'range' | 'preference' | 'user' | 'policy' | 'timesheet'
  > {
  account: TimeAccount;
  payTypes: readonly TimesheetPayType[];
  /**
   * Undefined if they couldn't be loaded. Entries are then booked to the employee's usual work
   * details.
   */
  levels: LaborLevels | undefined;
  /** The labor levels by day, if they change within the range. */
  levelsByDay?: [Day, LaborLevels][];
}

/** All entries of a range while the user edits them. */
export class Sheet {
  readonly days: readonly SheetDay[];
  private deletedEntries: readonly TimeCardShift[] = [];
  /** Also contains the levels of days on which the user has chosen work details. */
  private readonly levelsByDay: ObservableMap<Day, LaborLevels>;

  constructor(readonly source: SheetSource) {
    const { range, user, payTypes, timesheet, preference, levelsByDay = [] } = source;
    this.levelsByDay = observable.map(levelsByDay, { deep: false });
    this.days = range.days.map(({ day, shifts }) => {
      const isOpen = isOpenDay(day, user);
      const types = isOpen ? payTypesOn(day, payTypes, timesheet) : [];
      const sheetDay = new SheetDay(day, isOpen, types, timesheet.EntryFormatType);
      const entries = shifts.map(
        (original) =>
          new SheetEntry(sheetDay, fieldsOf(original, preference), preference, { original }),
      );
      const needsPlaceholder = entries.length === 0 && types.length > 0;
      sheetDay.setEntries(needsPlaceholder ? [this.placeholder(sheetDay)] : entries);
      return sheetDay;
    });
    for (const [index, day] of this.days.entries()) {
      const neighbors = [this.days[index - 1], this.days[index + 1]];
      day.setNeighborDays(neighbors.filter((one) => one !== undefined));
    }
    observed(this);
  }

  get seconds(): number {
    return sumBy(this.days, (day) => day.seconds);
  }
  get isDirty(): boolean {
    return (
      this.deletedEntries.length > 0 ||
      this.days.some((day) => day.entries.some((entry) => entry.isUnsaved))
    );
  }
  get firstFaulty(): SheetEntry | undefined {
    return this.days.flatMap((day) => day.entries).find((entry) => entry.isFaulty);
  }
  /** True if the company doesn't let employees add or delete entries. */
  get canOnlyChangeEntries(): boolean {
    return this.source.preference.RestrictAddDeleteTimeSheetEntry === true;
  }

  /** False if the company has no labor levels to choose from. */
  get hasWorkDetails(): boolean {
    return this.source.levels?.isEmpty === false;
  }
  canAdd = (day: SheetDay): boolean => day.types.length > 0 && !this.canOnlyChangeEntries;
  canDelete = (entry: SheetEntry): boolean =>
    !this.canOnlyChangeEntries && !entry.closed.delete && !entry.isBlank;

  /** Creates an entry that isn't part of the timesheet yet. */
  create(day: SheetDay): SheetEntry {
    return new SheetEntry(day, this.emptyFields(day), this.source.preference);
  }
  add(entry: SheetEntry) {
    entry.day.setEntries([...entry.day.entries.filter((one) => !one.isBlank), entry]);
  }
  /**
   * Deletes an entry. If the day has no others, an empty row with the employee's usual start
   * replaces it.
   */
  remove(entry: SheetEntry) {
    const { day, original } = entry;
    if (original) this.deletedEntries = [...this.deletedEntries, original];
    const others = day.entries.filter((one) => one !== entry);
    if (others.length > 0) {
      day.setEntries(others);
      return;
    }
    const usualStart = timeOfDay(this.source.user.DefaultClockIn);
    day.setEntries([this.placeholder(day, usualStart)]);
    day.setMarked(false);
  }
  /**
   * Shows the errors of all entries. Earlier refusals by the service are cleared, because they may
   * no longer apply.
   */
  showAllFaults() {
    for (const day of this.days) {
      for (const entry of day.entries) {
        entry.leave();
        entry.reject('');
      }
    }
  }
  /**
   * Continues after a lost response. Entries that were stored are changed from now on, instead of
   * being added again.
   */
  continueFrom(
    storedById: ReadonlyMap<number, TimeCardShift>,
    storedNow: readonly TimeCardShift[],
  ) {
    // Stored entries that the user has removed from the timesheet since then.
    const removedEntries = new Map(storedById);
    for (const day of this.days) {
      const entries = day.entries.map((entry) => {
        removedEntries.delete(entry.id);
        const original = storedById.get(entry.id);
        return original ? entry.withOriginal(original) : entry;
      });
      day.setEntries(entries);
    }
    const entriesToDelete = [...this.deletedEntries, ...removedEntries.values()];
    const idsToDelete = new Set(entriesToDelete.map((one) => one.TimeSlicePostID));
    this.deletedEntries = storedNow.filter((one) => idsToDelete.has(one.TimeSlicePostID));
  }
  /**
   * Combines the user's changes with those stored meanwhile, such as a note by the user and new
   * hours by a manager. Returns `storedBefore`, but with the current version of the combined
   * entries. The user has to decide about the remaining differences.
   */
  mergeStored(
    storedNow: readonly TimeCardShift[],
    storedBefore: readonly TimeCardShift[],
  ): readonly TimeCardShift[] {
    const storedById = new Map(storedNow.map((one) => [one.TimeSlicePostID, one]));
    const mergedIds = new Set<number>();
    for (const day of this.days) {
      const entries = day.entries.map((entry) => {
        const isChanged = entry.original !== undefined && entry.isUnsaved;
        const storedEntry = isChanged ? storedById.get(entry.id) : undefined;
        const mergedEntry = storedEntry && entry.mergedWith(storedEntry);
        if (mergedEntry) mergedIds.add(mergedEntry.id);
        return mergedEntry ?? entry;
      });
      if (entries.some((entry) => mergedIds.has(entry.id))) day.setEntries(entries);
    }
    return storedBefore.map((one) =>
      mergedIds.has(one.TimeSlicePostID) ? storedById.get(one.TimeSlicePostID)! : one,
    );
  }
  reject(payTypes: readonly number[], reason: string) {
    for (const day of this.days)
      for (const entry of day.entries)
        if (entry.isUnsaved && payTypes.includes(entry.fields.payType)) entry.reject(reason);
  }

  /** Returns true if autofill would replace existing entries. */
  wouldReplace({ autofillShifts }: AutofillResult): boolean {
    const daysToFill = new Set(autofillShifts.map((shift) => shift.ApplyToDate));
    return this.days.some(
      ({ day, entries }) => daysToFill.has(day) && entries.some((entry) => !entry.isBlank),
    );
  }
  /** Fills in the suggested entries. They replace the work on their days. */
  fill({ autofillShifts, warningDates }: AutofillResult) {
    const { preference } = this.source;
    const shiftsByDay = groupBy(autofillShifts, (shift) => shift.ApplyToDate);
    for (const day of this.days) {
      day.setMarked(warningDates.has(day.day));
      const shifts = shiftsByDay[day.day];
      if (!shifts) continue;
      for (const entry of day.entries)
        if (entry.original) this.deletedEntries = [...this.deletedEntries, entry.original];
      const entries = shifts.map(
        (shift) =>
          new SheetEntry(day, fieldsOf(shift, preference), preference, { initialEntry: shift }),
      );
      day.setEntries(entries);
    }
  }

  levelsOn = (day: SheetDay): LaborLevels | undefined =>
    this.levelsByDay.get(day.day) ?? this.source.levels;
  /**
   * Loads the labor levels of a day after the user has chosen work details there, because they can
   * differ between days.
   */
  async loadLevelsOn({ day }: SheetDay): Promise<void> {
    const levels = await loadLaborLevels(this.source.account, day).catch(
      logAndSwallow('The departments of the day are not known.'),
    );
    if (levels) this.levelsByDay.set(day, levels);
  }
  /** Returns the name of the department, or of the job in companies without departments. */
  workDetailsNameOf = ({ fields, day }: SheetEntry): string => {
    const [firstLevel] = this.levelsOn(day)?.namesOf(fields, this.source.preference) ?? [];
    const [, name = ''] = firstLevel ?? [];
    return name;
  };

  /** The new, changed and deleted entries. */
  get detailsToSend(): TimesheetDetail[] {
    const entries = this.days.flatMap((day) => day.entries);
    const unsavedEntries = entries.filter((entry) => entry.isUnsaved);
    return [
      ...this.deletedEntries.map(deletedDetail),
      ...unsavedEntries.map((entry) => this.detailOf(entry)),
    ];
  }

  private detailOf(entry: SheetEntry): TimesheetDetail {
    const { id, day, fields, original, initialEntry, times } = entry;
    return {
      ...bookingOf(fields, this.levelsOn(day), initialEntry),
      TimeSlicePostID: id,
      TimeSlicePreIDIn: original?.TimeSlicePreIDIn ?? 0,
      TimeSlicePreIDOut: original?.TimeSlicePreIDOut ?? 0,
      ApplyToDate: original?.ApplyToDate ?? dayStartWallClock(day.day),
      PayTypeID: fields.payType,
      ActualDateTimeIn: times.ActualDateTimeIn,
      ActualDateTimeOut: times.ActualDateTimeOut,
      TimeDurationSeconds: entry.seconds ?? 0,
      EmpNoteIn: fields.note.trim(),
      IsDeleted: false,
    };
  }

  private placeholder(day: SheetDay, start = ''): SheetEntry {
    return new SheetEntry(day, { ...this.emptyFields(day), start }, this.source.preference, {
      isPlaceholder: true,
    });
  }
  private emptyFields(day: SheetDay): EntryFields {
    return {
      ...(this.levelsOn(day)?.usualWorkDetails ?? noWorkDetails),
      payType: day.types[0]?.PayTypeID ?? unassigned,
      start: '',
      end: '',
      hours: '',
      note: '',
    };
  }
}

const noWorkDetails = {
  LaborLevelDetailID: unassigned,
  JobCostingDetailID: unassigned,
  LaborDistributionDetailID: unassigned,
};

const deletedFields = [
  'TimeSlicePostID',
  'TimeSlicePreIDIn',
  'TimeSlicePreIDOut',
  'ApplyToDate',
  'PayTypeID',
  'ActualDateTimeIn',
  'ActualDateTimeOut',
  'TimeDurationSeconds',
  'EmpNoteIn',
  'JCDetailID',
  'LDDetailID',
] as const;
const deletedDetail = (original: TimeCardShift): TimesheetDetail => ({
  ...pick(original, deletedFields),
  ...orgDetailsOf(original),
  IsDeleted: true,
});
