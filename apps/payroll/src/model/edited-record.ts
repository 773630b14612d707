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

  constructor(protected savedRecord: R) {
    super();
  }

  /**
   * Called inside the action of each change, so that views see the change and its effects together.
   */
  protected afterEdit(): void {}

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
    return withEntered(this.savedRecord, this.changes);
  }

  read<K extends keyof R>(name: K): R[K] {
    this.reportRead();
    return Object.hasOwn(this.changes, name)
      ? (this.changes[name] as R[K])
      : this.savedRecord[name];
  }

  /** True if the user may not see the field, and hasn't entered a value. */
  protected isUnseen(name: string): boolean {
    return !Object.hasOwn(this.changes, name) && isHidden(this.savedRecord, name);
  }
  /** True if the field has a value that the user may not see, and they haven't entered another. */
  protected hasUnseen(name: FigureNames<R>): boolean {
    return (
      this.isUnseen(name) && !isNil((withHiddenValues(this.savedRecord) as R)[name as Names<R>])
    );
  }
  get hasHidden(): boolean {
    this.reportRead();
    return hasHidden(this.savedRecord);
  }

  write<K extends Names<R>>(name: K, value: R[K], faulty?: FaultyEntry): void {
    const isSavedValue = this.isSaved(name, value, this.savedRecord);
    const isCurrentValue = Object.hasOwn(this.changes, name)
      ? this.isSame(name, this.changes[name], value)
      : isSavedValue;
    if (isCurrentValue && !faulty && !this.faults?.[name]) return;
    this.change(() => {
      const { [name]: _replaced, ...others } = this.changes;
      this.changes = (isSavedValue ? others : { ...others, [name]: value }) as Partial<R>;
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
    if (!text.trim() && isHidden(this.savedRecord, name)) {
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
      const { [name as Names<R>]: _removed, ...others } = this.changes;
      this.changes = others as Partial<R>;
      this.setFault(name, undefined);
    });
  }

  /** Takes the latest record from the service. Changes made after `sentValues` was sent are kept. */
  accept(saved: R, sentValues: object = noChanges): void {
    this.change(() => {
      const names = union(Object.keys(this.changes), Object.keys(sentValues)) as Names<R>[];
      const isChangedSinceSent = (name: Names<R>) =>
        Object.hasOwn(sentValues, name)
          ? !this.isSame(name, this.read(name), (sentValues as R)[name])
          : !this.isSaved(name, this.read(name), this.savedRecord);
      const unsavedNames = names.filter(
        (name) => isChangedSinceSent(name) && !this.isSaved(name, this.read(name), saved),
      );
      const unsavedValues = unsavedNames.map((name) => [name, this.read(name)]);
      this.changes = Object.fromEntries(unsavedValues) as Partial<R>;
      this.savedRecord = saved;
    });
  }

  /** Returns the fields of `sentValues` that the service has saved, although its response was lost. */
  savedValuesOf(sentValues: object, current: R): object {
    return pickBy(sentValues as Partial<R>, (value, name) =>
      this.isSaved(name as Names<R>, value, current),
    );
  }

  /** The names of the fields that a save replaces. */
  protected get replacedFields(): readonly string[] {
    return Object.keys(this.changes);
  }
  /** Groups of fields that form one choice. They can only be replaced together. */
  protected get jointFields(): readonly (readonly string[])[] {
    return [];
  }
  /** Adds the other fields of each choice that one of these names belongs to. */
  private withJointFields(names: readonly string[]): readonly string[] {
    const concerned = this.jointFields.filter((fields) =>
      fields.some((name) => names.includes(name)),
    );
    return union(names, concerned.flat());
  }
  /**
   * Returns the fields that another user has changed too. Their value now differs from the last
   * known one, from the one entered here, and from the one in `sentValues`. If the record was deleted,
   * returns all fields that were changed here.
   */
  conflictingFieldsIn(current: R | undefined, sentValues: object = noChanges): readonly string[] {
    // A field that was sent and then changed back must be sent again.
    const fieldsToSend = union(this.replacedFields, Object.keys(sentValues));
    const names = (this.withJointFields(fieldsToSend) as Names<R>[]).filter(
      (name) => this.fields[name] !== 'value',
    );
    if (names.length === 0) return names;
    if (!current) return names.filter((name) => Object.hasOwn(this.changes, name));
    // Compares hidden values as well.
    const knownRecord = withHiddenValues(this.savedRecord) as R;
    const latestRecord = withHiddenValues(current) as R;
    const ownVersions = [
      knownRecord,
      { ...knownRecord, ...this.changes },
      { ...knownRecord, ...sentValues },
    ];
    const isOwnValue = (name: Names<R>) =>
      ownVersions.some((own) => this.isSame(name, idOf(own[name]), idOf(latestRecord[name])));
    return this.withJointFields(names.filter((name) => !isOwnValue(name)));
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
    const otherFigure = bigDecimalOf(other as NumberOrText);
    return figure && otherFigure ? figure.equals(otherFigure) : figure === otherFigure;
  }

  private change(work: () => void) {
    runInAction(() => {
      work();
      this.reportChange();
      this.afterEdit();
    });
  }

  private setFault(name: string, fault: FaultyEntry | undefined) {
    const { [name]: _replaced, ...others } = this.faults ?? {};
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
    const isFigure = fields[name] === 'figure';
    Object.defineProperty(Fields.prototype, name, {
      enumerable: true,
      configurable: true,
      get(this: EditedRecord<R>) {
        const value = this.read(name);
        if (!isFigure) return value;
        return this.isUnseen(name) ? null : bigDecimalOf(value as NumberOrText | null);
      },
      set(this: EditedRecord<R>, value: any) {
        this.write(name, isFigure ? (value?.toString() ?? null) : value);
      },
    });
  }
  return Fields as unknown as EditedClass<R>;
}
