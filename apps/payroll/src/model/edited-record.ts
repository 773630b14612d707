import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { hasHidden, isHidden, withEntered, withHiddenValues } from '@vandrel/framework/rights';
import { bigDecimalOf, type FigureFault, type Limits, limitsOf, readEntry } from '@vandrel/payroll/figures';
import type { AssignmentReference, Figure } from '@vandrel/payroll/records';
import { isEqual, isNil, pickBy, union } from 'es-toolkit';
import { runInAction } from 'mobx';
import { ObservableRecord } from './observable-record';

type IsFigure<V> = Figure extends NonNullable<V> ? true : false;
type Names<R> = keyof R & string;

/** Says of each field whether it is an exact figure. Of figures and choices nobody replaces unread what somebody else has saved. */
type FieldsOf<R> = { readonly [K in Names<R>]-?: IsFigure<R[K]> extends true ? 'figure' : 'choice' | 'value' };
/** A figure is null where the user may not see it. */
type Edited<R> = { [K in keyof R]: IsFigure<R[K]> extends true ? BigDecimal | null | undefined : R[K] };
export type FigureNames<R> = { [K in Names<R>]: IsFigure<R[K]> extends true ? K : never }[Names<R>];

export interface FaultyEntry {
  text: string;
  fault: FigureFault;
}

/** What all edited records have in common, whatever their fields. */
export interface EditedPart {
  readonly changedValues: object;
  readonly isChanged: boolean;
  readonly needsSending: boolean;
  readonly hasFaults: boolean;
  discardChanges(): void;
}

const noChanges = Object.freeze({});

/** What has been chosen is the same by its id, whatever else the service tells of it. */
const idOf = (value: unknown): unknown =>
  Array.isArray(value) ? value.map(idOf) : ((value as Partial<AssignmentReference> | null)?.id ?? value);

/**
 * A record as the service last sent it, with what has been changed since on top: so edits can be sent alone, taken back, and
 * kept when an answer overtakes them.
 */
abstract class EditedRecord<R extends object> extends ObservableRecord implements EditedPart {
  /** Stands on the prototype: all records of a class share it. */
  declare protected readonly fields: FieldsOf<R>;
  private changes: Partial<R> = noChanges;
  private faults?: Partial<Record<string, FaultyEntry>>;

  constructor(protected saved: R) {
    super();
  }

  /** Called within the action of each change, so that views see the change and its consequences at once. */
  protected edited(): void {}

  /** The changed fields, in the form in which they are sent. */
  get changedValues(): Readonly<Partial<R>> {
    this.reportRead();
    return this.changes;
  }
  get isChanged(): boolean {
    this.reportRead();
    return Object.keys(this.changes).length > 0 || this.faults !== undefined;
  }
  get needsSending(): boolean {
    return this.isChanged;
  }

  /** As it stands on the screen. */
  toRecord(): R {
    return withEntered(this.saved, this.changes);
  }

  read<K extends keyof R>(name: K): R[K] {
    this.reportRead();
    return Object.hasOwn(this.changes, name) ? (this.changes[name] as R[K]) : this.saved[name];
  }

  /** The user may not see it, and has entered no other. */
  protected isUnseen(name: string): boolean {
    return !Object.hasOwn(this.changes, name) && isHidden(this.saved, name);
  }
  /** Something is there that the user may not see, and has entered no other. */
  protected hasUnseen(name: FigureNames<R>): boolean {
    return this.isUnseen(name) && !isNil((withHiddenValues(this.saved) as R)[name as Names<R>]);
  }
  /** The user may not see all of its figures. */
  get hasHidden(): boolean {
    this.reportRead();
    return hasHidden(this.saved);
  }

  write<K extends Names<R>>(name: K, value: R[K], faulty?: FaultyEntry): void {
    const isKnown = this.isSaved(name, value, this.saved);
    const isThere = Object.hasOwn(this.changes, name) ? this.isSame(name, this.changes[name], value) : isKnown;
    if (isThere && !faulty && !this.faults?.[name]) return;
    this.change(() => {
      const { [name]: _former, ...others } = this.changes;
      this.changes = (isKnown ? others : { ...others, [name]: value }) as Partial<R>;
      this.setFault(name, faulty);
    });
  }

  /**
   * Takes what was typed into a field. What is no figure, or out of bounds, stays as it was typed until it is mended. It counts
   * for nothing meanwhile, and keeps its check from being saved.
   */
  enter(name: FigureNames<R>, text: string): FigureFault | undefined {
    // An empty field over what the user may not see isn't meant to delete it, whatever they have typed there before.
    if (!text.trim() && isHidden(this.saved, name)) {
      if (!this.isUnseen(name)) this.restore(name);
      return undefined;
    }
    const { figure, fault } = readEntry(this.limitsOf(name), text);
    this.write(name, (figure?.toString() ?? null) as R[typeof name], fault && { text, fault });
    return fault;
  }

  /** Between which figures an entry is taken. */
  limitsOf(name: FigureNames<R>): Limits {
    return limitsOf(name);
  }

  faultOf(name: FigureNames<R>): FaultyEntry | undefined {
    this.reportRead();
    return this.faults?.[name];
  }
  get hasFaults(): boolean {
    this.reportRead();
    return this.faults !== undefined;
  }

  discardChanges(): void {
    this.change(() => {
      this.changes = noChanges;
      this.faults = undefined;
    });
  }

  /** To what the service has. */
  restore(name: string): void {
    this.change(() => {
      const { [name as Names<R>]: _former, ...others } = this.changes;
      this.changes = others as Partial<R>;
      this.setFault(name, undefined);
    });
  }

  /** The record as the service has it now. What has been changed after `sent` went out stays on top. */
  accept(saved: R, sent: object = noChanges): void {
    this.change(() => {
      const former = this.saved;
      const names = new Set([...Object.keys(this.changes), ...Object.keys(sent)]) as Set<Names<R>>;
      const later = [...names].filter((name) => {
        const value = this.read(name);
        const wasSent = Object.hasOwn(sent, name);
        const isKnown = wasSent ? this.isSame(name, value, (sent as R)[name]) : this.isSaved(name, value, former);
        return !isKnown && !this.isSaved(name, value, saved);
      });
      this.changes = Object.fromEntries(later.map((name) => [name, this.read(name)])) as Partial<R>;
      this.saved = saved;
    });
  }

  /** Of what went out without an answer, what the service has by now. */
  arrivedOf(sent: object, now: R): object {
    return pickBy(sent as Partial<R>, (value, name) => this.isSaved(name as Names<R>, value, now));
  }

  /** What a save from here replaces. */
  protected get replaced(): readonly string[] {
    return Object.keys(this.changes);
  }
  /** Choices that are made up of several fields: nobody replaces a part of one alone. */
  protected get jointFields(): readonly (readonly string[])[] {
    return [];
  }
  /** With the rest of each choice that one of them belongs to. */
  private whole(names: readonly string[]): readonly string[] {
    return union(names, this.jointFields.filter((whole) => whole.some((name) => names.includes(name))).flat());
  }
  /**
   * Of that, what somebody else has changed: the service has it by now otherwise than it last said, than it stands here, and than it was
   * `sent` from here without an answer. Where they have deleted the record, that is all that has been changed here.
   */
  conflictingFieldsIn(now: R | undefined, sent: object = noChanges): readonly string[] {
    // What went out and was then changed back is still to be sent.
    const names = (this.whole(union(this.replaced, Object.keys(sent))) as Names<R>[]).filter((name) => this.fields[name] !== 'value');
    if (names.length === 0) return names;
    if (!now) return names.filter((name) => Object.hasOwn(this.changes, name));
    // Also where the user sees neither of them.
    const [known, present] = [this.saved, now].map(withHiddenValues) as [R, R];
    const ours = [known, { ...known, ...this.changes }, { ...known, ...sent }];
    return this.whole(names.filter((name) => !ours.some((one) => this.isSame(name, idOf(one[name]), idOf(present[name])))));
  }
  /** A figure or choice as it reads in another copy of the record. Null where the user may not see it. */
  valueIn(record: R, name: string): unknown {
    const value = record[name as Names<R>];
    if (isHidden(record, name)) return null;
    return this.fields[name as Names<R>] === 'figure' ? bigDecimalOf(value as Figure | null) : (value ?? undefined);
  }

  /** What the user may not see is nothing that they have entered: not even nothing. */
  private isSaved(name: Names<R>, value: unknown, record: R): boolean {
    return !isHidden(record, name) && this.isSame(name, value, record[name]);
  }
  private isSame(name: Names<R>, one: unknown, other: unknown): boolean {
    if (this.fields[name] !== 'figure') return isEqual(one ?? null, other ?? null);
    const figure = bigDecimalOf(one as Figure);
    const known = bigDecimalOf(other as Figure);
    return figure && known ? figure.equals(known) : figure === known;
  }

  private change(work: () => void) {
    runInAction(() => {
      work();
      this.reportChange();
      this.edited();
    });
  }

  private setFault(name: string, fault: FaultyEntry | undefined) {
    const { [name]: _former, ...others } = this.faults ?? {};
    if (fault) this.faults = { ...others, [name]: fault };
    else this.faults = Object.keys(others).length > 0 ? others : undefined;
  }
}

type EditedClass<R extends object> = abstract new (saved: R) => EditedRecord<R> & Edited<R>;

/** A class whose fields are those of a record. Figures read and write as `BigDecimal`. */
export function editedRecord<R extends object>(fields: FieldsOf<R>): EditedClass<R> {
  abstract class Fields extends EditedRecord<R> {}
  Object.defineProperty(Fields.prototype, 'fields', { value: fields });
  for (const name of Object.keys(fields) as Names<R>[]) {
    const isExact = fields[name] === 'figure';
    Object.defineProperty(Fields.prototype, name, {
      enumerable: true,
      configurable: true,
      get(this: EditedRecord<R>) {
        const value = this.read(name);
        if (!isExact) return value;
        return this.isUnseen(name) ? null : bigDecimalOf(value as Figure | null);
      },
      set(this: EditedRecord<R>, value: any) {
        this.write(name, isExact ? (value?.toString() ?? null) : value);
      },
    });
  }
  return Fields as unknown as EditedClass<R>;
}
