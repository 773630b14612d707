import type { DayRange } from '@vandrel/core/day';
import { isEqual, mapValues, pick, pickBy, sumBy } from 'es-toolkit';
import type { ComponentType } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import type { ClientSelectionItem } from '../global-state/types';
import { observed } from '../observed/observed';

/**
 * An option with its name. The name is included, because a chosen option may be shown before the
 * list is loaded.
 */
export interface Choice {
  id: string;
  name: string;
  /** The options that belong to this one. `QelFilterDialog` then shows a tree. */
  children?: readonly Choice[];
}

/** The settings that all kinds of filters have. */
interface FilterSettings<Value> {
  /** The initial value. */
  initialValue: Value;
  /** The label of the filter. Not needed if the list has a column with the same name. */
  text?: string;
  /** Returns whether a company has this filter. Without it, every company has it. */
  isFor?(company: ClientSelectionItem): PromiseLike<boolean>;
}

export interface ChosenFieldProps {
  value: readonly Choice[];
  onChange(value: readonly Choice[]): void;
}

export type Filter<Value = any> = FilterSettings<Value> &
  (
    | {
        kind: 'options';
        texts: Readonly<Record<string, string>>;
        /** Options that can't be chosen together. */
        opposites?: readonly string[];
        /** Each chosen option counts as a separate filter in the number of active filters. */
        areSeveral?: boolean;
      }
    | {
        kind: 'chosen';
        load(company: ClientSelectionItem): PromiseLike<readonly Choice[]>;
        isSingle?: boolean;
        /**
         * `load` returns all options. A chosen option that isn't among them was deleted, and is
         * removed.
         */
        hasAll?: boolean;
        /** The names of the options are full paths, such as "Main Street / Shop". */
        isPath?: boolean;
        /** There are only a few options, so the dialog shows them all as check boxes. */
        areFew?: boolean;
        /** The component with which the user chooses a value, if not from a list. */
        Field?: ComponentType<ChosenFieldProps>;
      }
    | {
        kind: 'given';
        /**
         * The longest range of days that the user can choose. The dialog offers only those filters
         * of this kind that have it.
         */
        mostDays?: number;
      }
  );

export type FilterTable = Record<string, Filter>;
export type FilterValues<F extends FilterTable> = {
  readonly [Name in keyof F]: F[Name]['initialValue'];
};

/**
 * Creates a filter with a few fixed options and their texts. `text` is its label, unless the list
 * has a column with the same name.
 */
export const optionsFilter = <Id extends string>(
  texts: Readonly<Record<Id, string>>,
  initialValue: readonly NoInfer<Id>[] = [],
  text?: string,
): Filter<readonly Id[]> => ({ kind: 'options', initialValue, texts, text });

/**
 * Creates a filter with many options, such as units or people. They are loaded when the user opens
 * the filter.
 */
export const loadedOptionsFilter = (
  load: (company: ClientSelectionItem) => PromiseLike<readonly Choice[]>,
  initialValue: readonly Choice[] = [],
  text?: string,
): Filter<readonly Choice[]> => ({ kind: 'chosen', initialValue, load, text });

/**
 * Creates a filter that only the screen itself sets, such as the period of a calendar. It isn't
 * shown among the other filters, and `reset` doesn't change it.
 */
export const screenFilter = <Value>(first: Value): Filter<Value> => ({
  kind: 'given',
  initialValue: first,
});

/** Creates a filter for a range of days, which the user chooses in the filter dialog. */
export const dayRangeFilter = (
  first: DayRange,
  text: string,
  mostDays: number,
): Filter<DayRange> => ({
  kind: 'given',
  initialValue: first,
  text,
  mostDays,
});

/**
 * The filters of a list, a calendar or a report. `edited` contains what the user is still choosing.
 * Requests use only `applied`.
 *
 *     new Filters({
 *       status: optionsFilter({ open: 'tasks.open', done: 'tasks.done' }, ['open']),
 *       unit: loadedOptionsFilter(units),
 *       period: screenFilter(week),
 *     });
 */
export class Filters<F extends FilterTable = FilterTable> {
  edited: FilterValues<F>;
  applied: FilterValues<F>;
  /** Why the last `apply` was refused: translation keys or texts. */
  refusals: readonly string[] = [];
  private initialValues: FilterValues<F>;

  /** `check` returns the reasons why the values can't be applied. */
  constructor(
    readonly table: F,
    private readonly check: (values: FilterValues<F>) => readonly string[] = () => [],
  ) {
    this.initialValues = mapValues(table, ({ initialValue }) => initialValue);
    this.edited = this.initialValues;
    this.applied = this.initialValues;
    observed(this);
  }

  /**
   * The names of the applied filters that have a value. Filters that the screen sets aren't
   * included.
   */
  get active(): readonly (keyof F & string)[] {
    return this.pills.filter((name) => this.applied[name].length > 0);
  }

  /** Returns how many of these filters are active. */
  countOf(names: readonly (keyof F & string)[]): number {
    return sumBy(names, (name) => {
      if (!this.active.includes(name)) return 0;
      const filter = this.table[name]!;
      const countsEachOption = filter.kind === 'options' && filter.areSeveral;
      return countsEachOption ? this.applied[name].length : 1;
    });
  }

  /** True while all applied filters have their initial values. */
  get isInitial(): boolean {
    return this.pills.every((name) => isEqual(this.applied[name], this.initialValues[name]));
  }

  get pills(): readonly (keyof F & string)[] {
    return Object.keys(this.table).filter((name) => this.table[name]!.kind !== 'given');
  }

  /** Returns the label of a filter: a translation key or a text. */
  textOf(name: string): string {
    const text = this.table[name]?.text;
    if (!text)
      throw new IllegalArgumentError(
        `The filter "${name}" has no text, and there is no column of that name whose text it could take.`,
      );
    return text;
  }

  edit(change: Partial<FilterValues<F>>): void {
    this.edited = { ...this.edited, ...change };
  }

  /**
   * Applies all edited values, or only those of the given filters, because an open dialog may
   * contain others. Returns false if `check` refuses them.
   */
  apply(...only: readonly (keyof F)[]): boolean {
    const changes = only.length > 0 ? pick(this.edited, only) : this.edited;
    const next: FilterValues<F> = { ...this.applied, ...changes };
    this.refusals = this.check(next);
    if (this.refusals.length > 0) return false;
    if (!isEqual(next, this.applied)) this.applied = next;
    return true;
  }

  cancel(): void {
    this.edited = this.applied;
    this.refusals = [];
  }

  /**
   * Sets the edited values back to the initial ones. They take effect with `apply`. Filters that
   * the screen sets don't change.
   */
  reset(): void {
    const isChosen = (_: unknown, name: string) => {
      const filter = this.table[name]!;
      return filter.kind !== 'given' || filter.mostDays !== undefined;
    };
    this.edit(pickBy(this.initialValues, isChosen));
  }

  /** Removes the edited values, including the initial ones. This takes effect with `apply`. */
  clear(): void {
    const emptied = Object.fromEntries(this.pills.map((name) => [name, []]));
    this.edit(emptied as unknown as Partial<FilterValues<F>>);
  }

  /**
   * Starts with the values that the user has saved. `reset` returns to them. Saved options that
   * don't exist any more are left out.
   */
  start(saved: Partial<FilterValues<F>> = {}): void {
    this.initialValues = mapValues(this.table, (filter, name) => {
      const value = saved[name] ?? filter.initialValue;
      return filter.kind === 'options'
        ? value.filter((id: string) => Object.hasOwn(filter.texts, id))
        : value;
    });
    this.applied = this.initialValues;
    this.cancel();
  }
}
