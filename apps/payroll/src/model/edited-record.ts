import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { hasHidden, isHidden, withEntered, withHiddenValues } from '@vandrel/framework/rights';
import {
  bigDecimalOf,
  type FigureFault,
  type Limits,
  limitsOf,
  readEntry,
} from '@vandrel/payroll/figures';
import type { AssignmentReference, NumberOrText } from '@vandrel/payroll/records';
import { isEqual, isNil, pickBy, union } from 'es-toolkit';
import { runInAction } from 'mobx';
import { ObservableRecord } from './observable-record';

type IsFigure<V> = NumberOrText extends NonNullable<V> ? true : false;
type Names<R> = keyof R & string;

/**
 * The type of each field. A `figure` is an exact number. A `figure` or `choice` that another user
 * has saved is never replaced without asking; a `value` is.
 */
type FieldsOf<R> = {
  readonly [K in Names<R>]-?: IsFigure<R[K]> extends true ? 'figure' : 'choice' | 'value';
};
/** The types of the fields while they are edited. A figure is null if the user may not see it. */
type Edited<R> = {
  [K in keyof R]: IsFigure<R[K]> extends true ? BigDecimal | null | undefined : R[K];
};
export type FigureNames<R> = { [K in Names<R>]: IsFigure<R[K]> extends true ? K : never }[Names<R>];

export interface FaultyEntry {
  text: string;
  fault: FigureFault;
}

export interface EditedPart {
  readonly changedValues: object;
  readonly isChanged: boolean;
  readonly needsSending: boolean;
  readonly hasFaults: boolean;
  discardChanges(): void;
}

const noChanges = Object.freeze({});

/**
 * Returns the id of a chosen item. Two choices are equal if their ids are, whatever else the
 * service sends.
 */
const idOf = (value: unknown): unknown =>
  Array.isArray(value)
    ? value.map(idOf)
    : ((value as Partial<AssignmentReference> | null)?.id ?? value);

/**
 * A record as the service last sent it, with the user's changes on top. The changes can be sent
 * alone or undone, and survive when a newer copy arrives.
 */
abstract class EditedRecord<R extends object> extends ObservableRecord implements EditedPart {
  /** Defined on the prototype, because all records of a class share it. */
  declare protected readonly fields: FieldsOf<R>;
  private changes: Partial<R> = noChanges;
  private faults?: Partial<Record<string, FaultyEntry>>;

  constructor(protected saved: R) {
    super();
  }

  /**
   * Called inside the action of each change, so that views see the change and its effects together.
   */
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

  /** Returns the record with the user's changes. */
  toRecord(): R {
    return withEntered(this.saved, this.changes);
  }

  read<K extends keyof R>(name: K): R[K] {
    this.reportRead();
    return Object.hasOwn(this.changes, name) ? (this.changes[name] as R[K]) : this.saved[name];
  }

  /** True if the user may not see the field, and hasn't entered a value. */
  protected isUnseen(name: string): boolean {
    return !Object.hasOwn(this.changes, name) && isHidden(this.saved, name);
  }
  /** True if the field has a value that the user may not see, and they haven't entered another. */
  protected hasUnseen(name: FigureNames<R>): boolean {
    return this.isUnseen(name) && !isNil((withHiddenValues(this.saved) as R)[name as Names<R>]);
  }
  get hasHidden(): boolean {
    this.reportRead();
    return hasHidden(this.saved);
  }

  write<K extends Names<R>>(name: K, value: R[K], faulty?: FaultyEntry): void {
    const isKnown = this.isSaved(name, value, this.saved);
    const isThere = Object.hasOwn(this.changes, name)
      ? this.isSame(name, this.changes[name], value)
      : isKnown;
    if (isThere && !faulty && !this.faults?.[name]) return;
    this.change(() => {
      const { [name]: _former, ...others } = this.changes;
      this.changes = (isKnown ? others : { ...others, [name]: value }) as Partial<R>;
      this.setFault(name, faulty);
    });
  }

  /**
   * Stores the text that the user typed into a field. An invalid text is kept until it is
   * corrected. Until then it has no effect, and the check can't be saved.
   */
  enter(name: FigureNames<R>, text: string): FigureFault | undefined {
    // An empty field with a hidden value doesn't delete that value, even if the user had typed
    // something before.
    if (!text.trim() && isHidden(this.saved, name)) {
      if (!this.isUnseen(name)) this.restore(name);
      return undefined;
    }
    const { figure, fault } = readEntry(this.limitsOf(name), text);
    this.write(name, (figure?.toString() ?? null) as R[typeof name], fault && { text, fault });
    return fault;
  }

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

  /** Resets a field to the saved value. */
  restore(name: string): void {
    this.change(() => {
      const { [name as Names<R>]: _former, ...others } = this.changes;
      this.changes = others as Partial<R>;
      this.setFault(name, undefined);
    });
  }

  /** Takes the latest record from the service. Changes made after `sent` was sent are kept. */
  accept(saved: R, sent: object = noChanges): void {
    this.change(() => {
      const former = this.saved;
      const names = new Set([...Object.keys(this.changes), ...Object.keys(sent)]) as Set<Names<R>>;
      const later = [...names].filter((name) => {
        const value = this.read(name);
        const wasSent = Object.hasOwn(sent, name);
        const isKnown = wasSent
          ? this.isSame(name, value, (sent as R)[name])
          : this.isSaved(name, value, former);
        return !isKnown && !this.isSaved(name, value, saved);
      });
      this.changes = Object.fromEntries(later.map((name) => [name, this.read(name)])) as Partial<R>;
      this.saved = saved;
    });
  }

  /** Returns the fields of `sent` that the service has saved, although its response was lost. */
  arrivedOf(sent: object, now: R): object {
    return pickBy(sent as Partial<R>, (value, name) => this.isSaved(name as Names<R>, value, now));
  }

  /** The names of the fields that a save replaces. */
  protected get replaced(): readonly string[] {
    return Object.keys(this.changes);
  }
  /** Groups of fields that form one choice. They can only be replaced together. */
  protected get jointFields(): readonly (readonly string[])[] {
    return [];
  }
  /** Adds the other fields of each choice that one of these names belongs to. */
  private whole(names: readonly string[]): readonly string[] {
    return union(
      names,
      this.jointFields.filter((whole) => whole.some((name) => names.includes(name))).flat(),
    );
  }
  /**
   * Returns the fields that another user has changed too. Their value now differs from the last
   * known one, from the one entered here, and from the one in `sent`. If the record was deleted,
   * returns all fields that were changed here.
   */
  conflictingFieldsIn(now: R | undefined, sent: object = noChanges): readonly string[] {
    // A field that was sent and then changed back must be sent again.
    const names = (this.whole(union(this.replaced, Object.keys(sent))) as Names<R>[]).filter(
      (name) => this.fields[name] !== 'value',
    );
    if (names.length === 0) return names;
    if (!now) return names.filter((name) => Object.hasOwn(this.changes, name));
    // Compares hidden values as well.
    const [known, present] = [this.saved, now].map(withHiddenValues) as [R, R];
    const ours = [known, { ...known, ...this.changes }, { ...known, ...sent }];
    return this.whole(
      names.filter(
        (name) => !ours.some((one) => this.isSame(name, idOf(one[name]), idOf(present[name]))),
      ),
    );
  }
  /**
   * Returns a figure or choice from another copy of the record. Null if the user may not see it.
   */
  valueIn(record: R, name: string): unknown {
    const value = record[name as Names<R>];
    if (isHidden(record, name)) return null;
    return this.fields[name as Names<R>] === 'figure'
      ? bigDecimalOf(value as NumberOrText | null)
      : (value ?? undefined);
  }

  /**
   * Returns true if the service has this value. A hidden value never equals what the user entered,
   * even if they entered nothing.
   */
  private isSaved(name: Names<R>, value: unknown, record: R): boolean {
    return !isHidden(record, name) && this.isSame(name, value, record[name]);
  }
  private isSame(name: Names<R>, one: unknown, other: unknown): boolean {
    if (this.fields[name] !== 'figure') return isEqual(one ?? null, other ?? null);
    const figure = bigDecimalOf(one as NumberOrText);
    const known = bigDecimalOf(other as NumberOrText);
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

/** Creates a class with the fields of a record. Figures are read and written as `BigDecimal`. */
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
        return this.isUnseen(name) ? null : bigDecimalOf(value as NumberOrText | null);
      },
      set(this: EditedRecord<R>, value: any) {
        this.write(name, isExact ? (value?.toString() ?? null) : value);
      },
    });
  }
  return Fields as unknown as EditedClass<R>;
}
