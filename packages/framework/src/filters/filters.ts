import { isEqual, mapValues, pick } from 'es-toolkit';
import { makeAutoObservable, observableRef } from 'mobx';
import type { ClientSelectionItem } from '../global-state/types';

/** One of many, which brings its name: it may be handed over before the others have come. */
export interface Choice {
  id: string;
  name: string;
}

/** How one filter is chosen, and where it begins. */
export type Filter<Value = any> =
  | { kind: 'options'; first: Value; texts: Readonly<Record<string, string>>; text?: string }
  | { kind: 'chosen'; first: Value; load(company: ClientSelectionItem): PromiseLike<readonly Choice[]>; text?: string }
  | { kind: 'given'; first: Value };

export type FilterTable = Record<string, Filter>;
export type FilterValues<F extends FilterTable> = { readonly [Name in keyof F]: F[Name]['first'] };

/** Some of a few, each with its text. `text` names the filter, unless a column of the same name in its list does. */
export const options = <Id extends string>(
  texts: Readonly<Record<Id, string>>,
  first: readonly NoInfer<Id>[] = [],
  text?: string,
): Filter<readonly Id[]> => ({ kind: 'options', first, texts, text });

/** Some of many, such as units or people, who are asked for when somebody wants to choose. */
export const chosen = (
  load: (company: ClientSelectionItem) => PromiseLike<readonly Choice[]>,
  first: readonly Choice[] = [],
  text?: string,
): Filter<readonly Choice[]> => ({ kind: 'chosen', first, load, text });

/** Set by the screen itself, as the period that its calendar shows: it has no pill, and stays when the others are reset. */
export const given = <Value>(first: Value): Filter<Value> => ({ kind: 'given', first });

/**
 * What narrows a list, a calendar or a report. What somebody is still choosing is `edited`; requests read `applied` only.
 *
 *     new Filters({ status: options({ open: 'tasks.open', done: 'tasks.done' }, ['open']), unit: chosen(units), period: given(week) })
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
    this.first = mapValues(table, ({ first }) => first) as FilterValues<F>;
    this.edited = this.first;
    this.applied = this.first;
    makeAutoObservable<this, 'check' | 'first'>(
      this,
      { table: false, check: false, first: false, edited: observableRef, applied: observableRef, refusals: observableRef },
      { autoBind: true },
    );
  }

  /** The filters with a pill that narrow something now. */
  get set(): readonly (keyof F & string)[] {
    return this.pills.filter((name) => this.applied[name].length > 0);
  }

  /** Nobody has chosen anything else than they began with. */
  get isFirst(): boolean {
    return this.pills.every((name) => isEqual(this.applied[name], this.first[name]));
  }

  get pills(): readonly (keyof F & string)[] {
    return Object.keys(this.table).filter((name) => this.table[name]!.kind !== 'given');
  }

  edit(change: Partial<FilterValues<F>>): void {
    this.edited = { ...this.edited, ...change };
  }

  /** All that is edited, or only these: an open dialog may hold others. False when something speaks against it. */
  apply(...only: readonly (keyof F)[]): boolean {
    const next: FilterValues<F> = { ...this.applied, ...(only.length > 0 ? pick(this.edited, [...only]) : this.edited) };
    this.refusals = this.check(next);
    if (this.refusals.length > 0) return false;
    if (!isEqual(next, this.applied)) this.applied = next;
    return true;
  }

  cancel(): void {
    this.edited = this.applied;
    this.refusals = [];
  }

  /** Back to where they began, once that is applied. */
  reset(): void {
    this.edit(pick(this.first, [...this.pills]) as Partial<FilterValues<F>>);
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
    }) as FilterValues<F>;
    this.applied = this.first;
    this.cancel();
  }
}
