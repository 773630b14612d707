import type { Day } from '@vandrel/core/day';
import { dayIn } from '@vandrel/time/clock';
import type { OrgDetails, TimePreference } from '@vandrel/time/records';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import { allClosed, closedFields, type EntryFaults, type EntryFields, faultsOf, noneClosed, secondsOf } from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import { makeAutoObservable } from 'mobx';
import type { SheetDay } from './sheet-day';

interface EntryOrigin {
  /** As it is stored. */
  original?: TimeCardShift;
  /** The way down to the department that it begins with, and how long it is. */
  path?: OrgDetails;
  seconds?: number;
  /** On which it begins: work at night may count for the day after. */
  firstDay?: Day;
  /** An empty line to type in. As long as it stays empty it is no entry. */
  isPlaceholder?: boolean;
}

let lastId = 0;

/** One entry of a day, as it is being typed. */
export class Entry {
  /** Below 0 until it is stored. */
  readonly id: number;
  readonly original: TimeCardShift | undefined;
  readonly path: OrgDetails | undefined;
  readonly firstDay: Day;
  fields: EntryFields;
  /** Somebody has gone on from it: what is wrong with it may show. */
  isLeft = false;
  /** Why the service does not take this kind of time: a key or a ready text. */
  rejection = '';
  private readonly first: EntryFields;
  private readonly length: number | undefined;
  private readonly isPlaceholder: boolean;

  constructor(
    readonly day: SheetDay,
    fields: EntryFields,
    private readonly preference: TimePreference,
    {
      original,
      path = original,
      seconds = original?.TimeDurationSeconds,
      firstDay = dayIn(original?.ActualDateTimeIn || day.day),
      isPlaceholder = false,
    }: EntryOrigin = {},
  ) {
    this.id = original?.TimeSlicePostID ?? --lastId;
    this.original = original;
    this.path = path;
    this.firstDay = firstDay;
    this.fields = fields;
    this.first = fields;
    this.length = seconds;
    this.isPlaceholder = isPlaceholder;
    makeAutoObservable<this, 'first' | 'length' | 'preference' | 'isPlaceholder'>(
      this,
      {
        id: false,
        day: false,
        original: false,
        path: false,
        firstDay: false,
        first: false,
        length: false,
        preference: false,
        isPlaceholder: false,
      },
      { autoBind: true, deep: false },
    );
  }

  get closed() {
    if (!this.day.isOpen) return allClosed;
    return this.original ? closedFields(this.original, this.day.format, this.preference) : noneClosed;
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
  get isNews(): boolean {
    return this.original ? this.isChanged : !this.isBlank;
  }
  /** Until somebody types another, it has the length that the service has given it: clocks are put forward and back, and hours rounded. */
  get seconds(): number | undefined {
    return this.areTimesTyped ? secondsOf(this.fields, this.day.format) : this.length;
  }
  get areTimesTyped(): boolean {
    const { start, end, hours } = this.fields;
    return this.length === undefined || start !== this.first.start || end !== this.first.end || hours !== this.first.hours;
  }

  get faults(): EntryFaults {
    if (!this.isNews) return {};
    const { format, types } = this.day;
    const isNoteRequired = this.preference.RequireTimeSheetEditNote === true && this.original !== undefined;
    return faultsOf(this.fields, { format, types, isNoteRequired, overlaps: this.overlaps });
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
  leave() {
    this.isLeft = true;
  }
  reject(reason: string) {
    this.rejection = reason;
  }
}
