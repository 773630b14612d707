import { KnownRecord } from '@vandrel/framework/known-record';
import { observed } from '@vandrel/framework/observed';
import { secondsIn } from '@vandrel/time/clock';
import type { TimePreference } from '@vandrel/time/records';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import {
  allClosed,
  closedFields,
  type EntryFaults,
  type EntryFields,
  type EntryTimes,
  faultsOf,
  fieldsOf,
  type InitialEntry,
  type KnownPayType,
  noneClosed,
  shownTimeFieldsOf,
  timesOf,
  workedSeconds,
} from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import type { SheetDay } from './sheet-day';

interface EntryOrigin {
  /** The stored entry. Missing for a new one. */
  original?: TimeCardShift;
  /** The values with which the entry begins: the stored or the suggested ones. */
  initialEntry?: InitialEntry;
  /** True for an empty row. It doesn't count as an entry until the user types something. */
  isPlaceholder?: boolean;
}

let lastId = 0;

/** An entry of a day while the user edits it. */
export class SheetEntry {
  /** Negative until the entry is stored. */
  readonly id: number;
  readonly original: TimeCardShift | undefined;
  readonly initialEntry: InitialEntry | undefined;
  fields: EntryFields;
  /** True after the user has left the entry. Its errors are shown from then on. */
  isLeft = false;
  /** Why the service refuses this type of time, as a text key or a ready text. */
  rejection = '';
  private readonly initialFields: EntryFields;
  private readonly isPlaceholder: boolean;

  constructor(
    readonly day: SheetDay,
    fields: EntryFields,
    private readonly preference: TimePreference,
    { original, initialEntry = original, isPlaceholder = false }: EntryOrigin = {},
  ) {
    this.id = original?.TimeSlicePostID ?? --lastId;
    this.original = original;
    this.initialEntry = initialEntry;
    this.fields = fields;
    this.initialFields = fields;
    this.isPlaceholder = isPlaceholder;
    observed(this);
  }

  get closed() {
    if (!this.day.isOpen) return allClosed;
    return this.original
      ? closedFields(this.original, this.day.format, this.preference)
      : noneClosed;
  }
  /**
   * The available types. A stored entry keeps its own type, even if that can no longer be chosen.
   */
  get types(): readonly KnownPayType[] {
    const { day, original } = this;
    const isOffered = !original || day.types.some((type) => type.PayTypeID === original.PayTypeID);
    return isOffered ? day.types : [original, ...day.types];
  }
  get typeName(): string {
    return this.types.find(({ PayTypeID }) => PayTypeID === this.fields.payType)?.PayTypeName ?? '';
  }
  get isWork(): boolean {
    const type = this.day.types.find(({ PayTypeID }) => PayTypeID === this.fields.payType);
    return type?.IsWorkType ?? this.original?.IsWorkType ?? true;
  }
  get isChanged(): boolean {
    return !isEqual(this.fields, this.initialFields);
  }
  get isBlank(): boolean {
    return this.isPlaceholder && !this.isChanged;
  }
  /** True if the entry is new or differs from the stored one. */
  get isUnsaved(): boolean {
    return this.original ? this.isChanged : !this.isBlank;
  }
  /**
   * The length in seconds. The service's value is used until the user changes the times, because it
   * includes rounding and clock changes.
   */
  get seconds(): number | undefined {
    return this.unchangedTimes?.TimeDurationSeconds ?? this.secondsWith(this.fields);
  }
  secondsWith(fields: EntryFields): number | undefined {
    return workedSeconds(fields, { ...this.day, initialTimes: this.initialEntry }, this.preference);
  }
  get times(): EntryTimes {
    return (
      this.unchangedTimes ?? timesOf(this.fields, { ...this.day, initialTimes: this.initialEntry })
    );
  }
  private get unchangedTimes(): InitialEntry | undefined {
    const { start, end, hours } = this.fields;
    const { initialFields } = this;
    const isUnchanged =
      start === initialFields.start && end === initialFields.end && hours === initialFields.hours;
    return isUnchanged ? this.initialEntry : undefined;
  }

  /** The start of the previous entry. A new entry is added to the day only when it is complete. */
  get previousStart(): string | undefined {
    const { entries } = this.day;
    const index = entries.indexOf(this);
    const previousEntry = index === -1 ? entries.at(-1) : entries[index - 1];
    return previousEntry?.fields.start;
  }

  get faults(): EntryFaults {
    if (!this.isUnsaved) return {};
    const { types, preference, overlaps } = this;
    const { format } = this.day;
    const isNoteRequired =
      preference.RequireTimeSheetEditNote === true && this.original !== undefined;
    return faultsOf(this.fields, { format, types, preference, isNoteRequired, overlaps });
  }
  /** A separate value, so that the row is drawn again only if its own result changes. */
  private get overlaps(): boolean {
    return this.day.overlapping.has(this);
  }
  get isFaulty(): boolean {
    return Object.keys(this.faults).length > 0;
  }

  change(fields: Partial<EntryFields>) {
    const payTypeBefore = this.fields.payType;
    this.fields = { ...this.fields, ...fields };
    if (fields.payType !== undefined && fields.payType !== payTypeBefore) this.rejection = '';
  }
  /** Returns the same changes, applied to the entry that is stored now. */
  withOriginal(original: TimeCardShift): SheetEntry {
    const storedFields = fieldsOf(original, this.preference);
    const { start, end, hours } = storedFields;
    const shownFields = shownTimeFieldsOf(this.day.format);
    // The service stores "4" as "4.00". If the value is the same, this isn't a change.
    const isSameLength = secondsIn(hours) === secondsIn(this.fields.hours);
    const entry = new SheetEntry(this.day, storedFields, this.preference, { original });
    entry.change({
      ...this.fields,
      ...(!shownFields.start && { start }),
      ...(!shownFields.end && { end }),
      ...((!shownFields.hours || isSameLength) && { hours }),
      note: this.fields.note.trim(),
    });
    return entry;
  }
  /**
   * Returns the user's changes together with those of a colleague. Undefined if both have changed
   * the same field, or if nothing differs.
   */
  mergedWith(original: TimeCardShift): SheetEntry | undefined {
    const storedFields = fieldsOf(original, this.preference);
    if (isEqual(storedFields, this.initialFields)) return undefined;
    const { value, isDisputed } = new KnownRecord(this.initialFields).joined(
      storedFields,
      this.fields,
    );
    const hasOtherTimes = (fields: EntryFields) =>
      (['start', 'end', 'hours'] as const).some(
        (name) => fields[name] !== this.initialFields[name],
      );
    // If one has changed the start and the other the end, the combined hours would be wrong.
    const haveBothChangedTimes = hasOtherTimes(storedFields) && hasOtherTimes(this.fields);
    if (isDisputed || haveBothChangedTimes) return undefined;
    const entry = new SheetEntry(this.day, storedFields, this.preference, { original });
    entry.change(value);
    return entry;
  }
  leave() {
    this.isLeft = true;
  }
  reject(reason: string) {
    this.rejection = reason;
  }
}
