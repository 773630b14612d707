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
  /** As it is stored. */
  original?: TimeCardShift;
  /** What it begins with: that, or what is proposed. */
  given?: GivenEntry;
  /** An empty line to type in. As long as it stays empty it is no entry. */
  isPlaceholder?: boolean;
}

let lastId = 0;

/** One entry of a day, as it is being typed. */
export class SheetEntry {
  /** Below 0 until it is stored. */
  readonly id: number;
  readonly original: TimeCardShift | undefined;
  readonly given: GivenEntry | undefined;
  fields: EntryFields;
  /** Somebody has gone on from it: what is wrong with it may show. */
  isLeft = false;
  /** Why the service does not take this kind of time: a key or a ready text. */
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
    return this.original ? closedFields(this.original, this.day.format, this.preference) : noneClosed;
  }
  /** A stored entry may be of a kind that can no longer be chosen. */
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
  /** It was not there, or not like this, when the time card was read. */
  get isUnsaved(): boolean {
    return this.original ? this.isChanged : !this.isBlank;
  }
  /** Until somebody types others, what the service has given it: clocks are put forward and back, and hours rounded. */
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
    return start === first.start && end === first.end && hours === first.hours ? this.given : undefined;
  }

  /** Of the entry above it. A new one is not among them before it is complete. */
  get startBefore(): string | undefined {
    const { entries } = this.day;
    const at = entries.indexOf(this);
    return entries[(at === -1 ? entries.length : at) - 1]?.fields.start;
  }

  get faults(): EntryFaults {
    if (!this.isUnsaved) return {};
    const { types, preference, overlaps } = this;
    const { format } = this.day;
    const isNoteRequired = preference.RequireTimeSheetEditNote === true && this.original !== undefined;
    return faultsOf(this.fields, { format, types, preference, isNoteRequired, overlaps });
  }
  /** Of its own, so that a row is not drawn anew whenever something in its day is typed. */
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
  /** The same as a change of what is stored by now. */
  withOriginal(original: TimeCardShift): SheetEntry {
    const entry = new SheetEntry(this.day, fieldsOf(original, this.preference), this.preference, { original });
    const { start, end, hours } = entry.fields;
    const shown = shownTimeFieldsOf(this.day.format);
    entry.change({
      ...this.fields,
      ...(!shown.start && { start }),
      ...(!shown.end && { end }),
      // "4" is stored as "4.00".
      ...((!shown.hours || durationIn(hours) === durationIn(this.fields.hours)) && { hours }),
      note: this.fields.note.trim(),
    });
    return entry;
  }
  /** On top of what somebody else has changed of it meanwhile; nothing where both have changed the same, or it is as it was. */
  mergedWith(original: TimeCardShift): SheetEntry | undefined {
    const now = fieldsOf(original, this.preference);
    const { value, isDisputed } = new KnownRecord(this.first).joined(now, this.fields);
    // When one says when work began, and the other when it ended, the hours are nobody's.
    const isRetimed = (one: EntryFields) => (['start', 'end', 'hours'] as const).some((name) => one[name] !== this.first[name]);
    if (isDisputed || (isRetimed(now) && isRetimed(this.fields)) || isEqual(now, this.first)) return undefined;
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
