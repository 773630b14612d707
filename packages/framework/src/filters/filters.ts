import type { DayRange } from '@vandrel/core/day';
import { isEqual, mapValues, pick, pickBy, sumBy } from 'es-toolkit';
import type { ComponentType } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import type { ClientSelectionItem } from '../global-state/types';
import { observed } from '../observed/observed';

/** One of many, which brings its name: it may be handed over before the others have come. */
export interface Choice {
  id: string;
  name: string;
  /** Those that belong to it. With them, `QelFilterDialog` shows a tree. */
  children?: readonly Choice[];
}

/** What every filter has, and how `QelFilterDialog` offers it. */
interface Offered<Value> {
  /** Where it begins. */
  first: Value;
  /** Names it, unless a column of the same name in its list does. */
  text?: string;
  /** Left out: for every company. */
  isFor?(company: ClientSelectionItem): PromiseLike<boolean>;
}

export interface ChosenFieldProps {
  value: readonly Choice[];
  onChange(value: readonly Choice[]): void;
}

/** How one filter is chosen, and where it begins. */
export type Filter<Value = any> = Offered<Value> &
  (
    | {
        kind: 'options';
        texts: Readonly<Record<string, string>>;
        /** Whoever chooses one of these gives up the others. */
        opposites?: readonly string[];
        /** Each narrows in a way of its own, and counts so where it is told how many filters are set. */
        areSeveral?: boolean;
      }
    | {
        kind: 'chosen';
        load(company: ClientSelectionItem): PromiseLike<readonly Choice[]>;
        /** No more than one at a time. */
        isSingle?: boolean;
        /** Whatever isn't in its list has been deleted, and is not chosen any more. */
        hasAll?: boolean;
        /** Each name is the way down to what it means: "Main Street / Shop". */
        isPath?: boolean;
        /** There are never more than stand beside one another. */
        areFew?: boolean;
        /** How the dialog has it chosen, where that is no choice from a list. */
        Field?: ComponentType<ChosenFieldProps>;
      }
    | {
        kind: 'given';
        /** How many days may be chosen. Others than days nobody chooses in the dialog. */
        mostDays?: number;
      }
  );

export type FilterTable = Record<string, Filter>;
export type FilterValues<F extends FilterTable> = { readonly [Name in keyof F]: F[Name]['first'] };

/** Some of a few, each with its text. `text` names the filter, unless a column of the same name in its list does. */
export const optionsFilter = <Id extends string>(
  texts: Readonly<Record<Id, string>>,
  first: readonly NoInfer<Id>[] = [],
  text?: string,
): Filter<readonly Id[]> => ({ kind: 'options', first, texts, text });

/** Some of many, such as units or people, who are asked for when somebody wants to choose. */
export const loadedOptionsFilter = (
  load: (company: ClientSelectionItem) => PromiseLike<readonly Choice[]>,
  first: readonly Choice[] = [],
  text?: string,
): Filter<readonly Choice[]> => ({ kind: 'chosen', first, load, text });

/** Set by the screen itself, as the period that its calendar shows: it has no pill, and stays when the others are reset. */
export const screenFilter = <Value>(first: Value): Filter<Value> => ({ kind: 'given', first });

/** A first and a last day, which are chosen together with the others. */
export const dayRangeFilter = (first: DayRange, text: string, mostDays: number): Filter<DayRange> => ({
  kind: 'given',
  first,
  text,
  mostDays,
});

/**
 * What narrows a list, a calendar or a report. What somebody is still choosing is `edited`; requests read `applied` only.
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
  /** Why the last `apply` has changed nothing: keys or ready texts. */
  refusals: readonly string[] = [];
  private first: FilterValues<F>;

  /** `check` says what speaks against values that somebody wants to apply. */
  constructor(
    readonly table: F,
    private readonly check: (values: FilterValues<F>) => readonly string[] = () => [],
  ) {
    this.first = mapValues(table, ({ first }) => first);
    this.edited = this.first;
    this.applied = this.first;
    observed(this);
  }

  /** The filters with a pill that narrow something now. */
  get set(): readonly (keyof F & string)[] {
    return this.pills.filter((name) => this.applied[name].length > 0);
  }

  /** How many of these narrow something now. */
  countOf(names: readonly (keyof F & string)[]): number {
    const isSeveral = (name: string) => {
      const filter = this.table[name]!;
      return filter.kind === 'options' && filter.areSeveral;
    };
    return sumBy(names, (name) => (!this.set.includes(name) ? 0 : isSeveral(name) ? this.applied[name].length : 1));
  }

  /** Nobody has chosen anything else than they began with. */
  get isFirst(): boolean {
    return this.pills.every((name) => isEqual(this.applied[name], this.first[name]));
  }

  get pills(): readonly (keyof F & string)[] {
    return Object.keys(this.table).filter((name) => this.table[name]!.kind !== 'given');
  }

  /** What it is called: a key or a ready text. */
  textOf(name: string): string {
    const text = this.table[name]?.text;
    if (!text)
      throw new IllegalArgumentError(`The filter "${name}" has no text, and there is no column of that name whose text it could take.`);
    return text;
  }

  edit(change: Partial<FilterValues<F>>): void {
    this.edited = { ...this.edited, ...change };
  }

  /** All that is edited, or only these: an open dialog may hold others. False when something speaks against it. */
  apply(...only: readonly (keyof F)[]): boolean {
    const next: FilterValues<F> = { ...this.applied, ...(only.length > 0 ? pick(this.edited, only) : this.edited) };
    this.refusals = this.check(next);
    if (this.refusals.length > 0) return false;
    if (!isEqual(next, this.applied)) this.applied = next;
    return true;
  }

  cancel(): void {
    this.edited = this.applied;
    this.refusals = [];
  }

  /** Back to where they began, once that is applied. What the screen itself has set stays. */
  reset(): void {
    const isChosen = (_: unknown, name: string) => {
      const filter = this.table[name]!;
      return filter.kind !== 'given' || filter.mostDays !== undefined;
    };
    this.edit(pickBy(this.first, isChosen));
  }

  /** Takes the values away, also those that they began with, once that is applied. */
  clear(): void {
    this.edit(Object.fromEntries(this.pills.map((name) => [name, []])) as unknown as Partial<FilterValues<F>>);
  }

  /** From the beginning, with what the user has saved: `reset` leads back there. What is no option any more is left out. */
  start(saved: Partial<FilterValues<F>> = {}): void {
    this.first = mapValues(this.table, (filter, name) => {
      const value = saved[name] ?? filter.first;
      return filter.kind === 'options' ? value.filter((id: string) => Object.hasOwn(filter.texts, id)) : value;
    });
    this.applied = this.first;
    this.cancel();
  }
}
