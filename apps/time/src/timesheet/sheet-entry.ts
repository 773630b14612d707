import { KnownRecord } from '@vandrel/framework/known-record';
import { observed } from '@vandrel/framework/observed';
import { durationIn } from '@vandrel/time/clock';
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
  type GivenEntry,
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
  given?: GivenEntry;
  /** True for an empty row. It doesn't count as an entry until the user types something. */
  isPlaceholder?: boolean;
}

let lastId = 0;

/** An entry of a day while the user edits it. */
export class SheetEntry {
  /** Negative until the entry is stored. */
  readonly id: number;
  readonly original: TimeCardShift | undefined;
  readonly given: GivenEntry | undefined;
  fields: EntryFields;
  /** True after the user has left the entry. Its errors are shown from then on. */
  isLeft = false;
  /** Why the service refuses this type of time, as a text key or a ready text. */
  rejection = '';
  private readonly first: EntryFields;
  private readonly isPlaceholder: boolean;

  constructor(
    readonly day: SheetDay,
    fields: EntryFields,
    private readonly preference: TimePreference,
    { original, given = original, isPlaceholder = false }: EntryOrigin = {},
  ) {
    this.id = original?.TimeSlicePostID ?? --lastId;
    this.original = original;
    this.given = given;
    this.fields = fields;
    this.first = fields;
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
    return !isEqual(this.fields, this.first);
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
    return this.unchanged?.TimeDurationSeconds ?? this.secondsWith(this.fields);
  }
  secondsWith(fields: EntryFields): number | undefined {
    return workedSeconds(fields, { ...this.day, given: this.given }, this.preference);
  }
  get times(): EntryTimes {
    return this.unchanged ?? timesOf(this.fields, { ...this.day, given: this.given });
  }
  private get unchanged(): GivenEntry | undefined {
    const { start, end, hours } = this.fields;
    const { first } = this;
    return start === first.start && end === first.end && hours === first.hours
      ? this.given
      : undefined;
  }

  /** The start of the previous entry. A new entry is added to the day only when it is complete. */
  get startBefore(): string | undefined {
    const { entries } = this.day;
    const at = entries.indexOf(this);
    return entries[(at === -1 ? entries.length : at) - 1]?.fields.start;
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
    const before = this.fields.payType;
    this.fields = { ...this.fields, ...fields };
    if (fields.payType !== undefined && fields.payType !== before) this.rejection = '';
  }
  /** Returns the same changes, applied to the entry that is stored now. */
  withOriginal(original: TimeCardShift): SheetEntry {
    const entry = new SheetEntry(this.day, fieldsOf(original, this.preference), this.preference, {
      original,
    });
    const { start, end, hours } = entry.fields;
    const shown = shownTimeFieldsOf(this.day.format);
    entry.change({
      ...this.fields,
      ...(!shown.start && { start }),
      ...(!shown.end && { end }),
      // The service stores "4" as "4.00". If the value is the same, this isn't a change.
      ...((!shown.hours || durationIn(hours) === durationIn(this.fields.hours)) && { hours }),
      note: this.fields.note.trim(),
    });
    return entry;
  }
  /**
   * Returns the user's changes together with those of a colleague. Undefined if both have changed
   * the same field, or if nothing differs.
   */
  mergedWith(original: TimeCardShift): SheetEntry | undefined {
    const now = fieldsOf(original, this.preference);
    const { value, isDisputed } = new KnownRecord(this.first).joined(now, this.fields);
    // If one has changed the start and the other the end, the combined hours would be wrong.
    const isRetimed = (one: EntryFields) =>
      (['start', 'end', 'hours'] as const).some((name) => one[name] !== this.first[name]);
    if (isDisputed || (isRetimed(now) && isRetimed(this.fields)) || isEqual(now, this.first))
      return undefined;
    const entry = new SheetEntry(this.day, now, this.preference, { original });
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
