import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual, mapValues } from 'es-toolkit';
import { reaction } from 'mobx';
import { IllegalArgumentError, refusalReasonOf } from '../errors/errors';
import { onChanges } from '../eventing/eventing';
import { Filters, type FilterTable, type FilterValues } from '../filters/filters';
import { ClientSelectionItem } from '../global-state/types';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { observed } from '../observed/observed';
import type { Place } from '../place/place';
import { Tracker } from '../tracking/tracking';
import { type CheckedColumns, type Column, type Columns, type KnownColumnMembers, opposite, type SortDirection } from './columns';
import type { ListOptions, RowPage } from './list-options';
import { filtered, searched, sorted } from './narrowing';
import { type Query, queryPartsOf, recordReads, type Sort } from './query';
import { listFaultOf } from './refused';
import { type RememberedList, recallList, rememberList } from './remembered';
import { type RowChange, withRowChange } from './row-change';

export type { Column, Columns, ListOptions, Query, RowChange, RowPage, Sort };

/** The page size in requests to services that return pages, if the list doesn't set one. */
const usualSize = 50;
/** How long the user has to stop typing before the service is searched, in milliseconds. */
const pause = 300;

/**
 * A list of records that the user can search, sort and filter. The component creates it with `useController`, and `QelList` draws it.
 *
 *     const postings = () => list<Posting>()({
 *       key: ({ id }) => id,
 *       load: (company, { page, sort, filters }) => inject(HiringService).postings(company.caid, page, sort, filters),
 *       columns: { title: { text: 'hiring.title', sort: 'asc' }, status: { text: 'hiring.status', draw: Status } },
 *       filters: { status: optionsFilter({ open: 'hiring.open', closed: 'hiring.closed' }) },
 *     });
 */
export const list =
  <Row>() =>
  <
    const C extends Columns<Row> & CheckedColumns<Row, C>,
    Answer extends readonly Row[] | RowPage<Row>,
    F extends FilterTable = Record<never, never>,
    Of = ClientSelectionItem,
  >(
    told: ListOptions<Row, C, F, Of, Answer> & { columns: KnownColumnMembers<C> },
  ): List<Row, F> =>
    new List(told as unknown as ConstructorParameters<typeof List<Row, F>>[0]);

interface Held<Row> {
  rows: readonly Row[];
  total: number;
  pages?: number;
  layout: Columns<Row> | undefined;
  /** The names of the parts of the query that the service has handled, such as "sort". */
  done: ReadonlySet<string>;
  /** The query for which these rows were loaded. */
  asked: Readonly<Record<string, unknown>>;
}

export class List<Row, F extends FilterTable = FilterTable> {
  readonly filters: Filters<F>;
  state: 'loading' | 'loaded' | 'failed' = 'loading';
  /** The error of the last request. The rows stay, unless the user has lost access to them. */
  error: unknown = undefined;
  search = '';
  sort: Sort | undefined = undefined;
  /** The key of the row in the middle of the screen. The list scrolls to it when the user comes back. Undefined at the top of the list. */
  topKey: string | undefined = undefined;
  openedKey: string | undefined = undefined;

  private held: Held<Row> | undefined = undefined;
  private ticked: ReadonlyMap<string, Row> = new Map();
  private turnedTo = 1;
  private chosenSize: number | undefined = undefined;
  private of: unknown = undefined;
  private left: RememberedList | undefined = undefined;
  /** True once the user's saved filters are loaded. */
  private isReady = false;
  private readonly read = new Set<string>();
  private followed: Record<string, unknown> = {};
  /** The changes since the last request was sent. Its response may not contain them. */
  private changes: readonly RowChange<Row>[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;
  private readonly answers = latestCallGuard();

  constructor(private readonly told: ListOptions<Row, Columns<Row>, F, any, any>) {
    const { sortedBy, columns } = told;
    if (sortedBy && !columns[sortedBy]?.sort) throw new IllegalArgumentError(`Nobody says how the column "${sortedBy}" is sorted.`);
    this.filters = new Filters(named(told.filters ?? ({} as F), columns), told.check);
    observed(this, { openedKey: false });
  }

  connect(place: Place) {
    const { subject, remember: name, follows, onChange } = this.told;
    // Without a company, there is nothing to load.
    const changed = () => this.of !== undefined && void this.again();
    const leave = () => {
      if (!name || !this.isReady) return;
      const { search, sort, page, chosenSize: size, topKey, openedKey, filters } = this;
      rememberList(place, name, { of: about(this.of), search, sort, page, size, at: topKey, opened: openedKey, filters: filters.applied });
    };
    return [
      reaction(
        () => (subject ? subject() : place.company),
        (now) => this.begin(now, recallList(place, name)),
        { fireImmediately: true, equals: isSame },
      ),
      reaction(
        () => this.query,
        (query) => {
          this.follow(query);
          // The browser's back button can remove the page before the list could save its state.
          leave();
        },
      ),
      follows ? onChanges(follows, changed) : undefined,
      onChange?.(changed),
      () => {
        this.answers.end();
        clearTimeout(this.timer);
        leave();
      },
    ];
  }

  keyOf(row: Row): string {
    return this.told.key(row);
  }

  get canTick(): boolean {
    return this.told.select === 'many';
  }
  /** Returns whether no rows have been loaded yet. */
  get isNew(): boolean {
    return !this.held;
  }
  /** An object that changes with every response and every change of the rows. */
  get source(): object | undefined {
    return this.held;
  }
  /**
   * Returns whether the rows were loaded for another search or other filters. Until the new response arrives, the number of matches is
   * unknown.
   */
  get isOutdated(): boolean {
    return this.held !== undefined && this.changedSince(this.held.asked).some((name) => name === 'search' || name.startsWith('filters.'));
  }
  /** Returns whether another page or order is being loaded. Until then, the earlier rows are still shown. */
  get isTurning(): boolean {
    return this.held !== undefined && this.changedSince(this.held.asked).length > 0;
  }
  /** Returns whether a search or a filter is active, which can be the reason for an empty list. */
  get isNarrowed(): boolean {
    return this.search !== '' || this.filters.set.length > 0;
  }
  get columns(): Columns<Row> {
    return mapValues({ ...this.told.columns, ...this.held?.layout }, (column, name): Column<Row> => {
      const filter = this.filters.table[name];
      return { ...(column.money && { align: 'end' }), ...(filter?.kind === 'options' && { texts: filter.texts }), ...column };
    });
  }

  get query(): Query<F> {
    const { page, sort, search, filters } = this;
    return { page, size: this.size ?? usualSize, sort, search, filters: filters.applied };
  }
  /** The number of rows that match the search and the filters, on all pages. */
  get total(): number {
    return this.isPaged ? this.held!.total : this.found.length;
  }
  /** The number of rows before the list itself applies the search and the filters. */
  get unfilteredTotal(): number {
    return this.held?.total ?? 0;
  }
  /** Returns whether the list has a search field. */
  get isSearchable(): boolean {
    const { minRowsForSearch = 0 } = this.told;
    return Object.values(this.columns).some(({ search }) => search) && (this.search !== '' || this.unfilteredTotal >= minRowsForSearch);
  }
  get pages(): number {
    if (this.held?.pages) return this.held.pages;
    return this.isPaged || this.size ? Math.max(1, Math.ceil(this.total / (this.size ?? usualSize))) : 1;
  }
  /** The page sizes that users can choose from, if the list is long enough for this to make a difference. */
  get sizes(): readonly number[] | undefined {
    const { sizes } = this.told;
    return sizes && this.total > Math.min(...sizes) ? sizes : undefined;
  }
  get size(): number | undefined {
    return this.chosenSize ?? this.told.size;
  }
  get page(): number {
    return this.held ? Math.min(this.turnedTo, this.pages) : this.turnedTo;
  }
  get rows(): readonly Row[] {
    const { size } = this;
    return size && !this.isPaged ? this.found.slice((this.page - 1) * size, this.page * size) : this.found;
  }

  /**
   * The selected rows, on all pages and whatever the filters are. Each is the version that the user has selected, so that actions use the
   * data that the user has seen.
   */
  get selected(): readonly Row[] {
    return [...this.ticked.values()];
  }
  get hiddenTickedCount(): number {
    const shown = new Set(this.rows.map(this.keyOf, this));
    return [...this.ticked.keys()].filter((key) => !shown.has(key)).length;
  }
  /** All rows on all pages that match and can be selected. Empty if the service returns pages, because the other rows aren't loaded. */
  get tickable(): readonly Row[] {
    return this.isPaged ? [] : this.found.filter(this.mayTick, this);
  }
  isTicked(row: Row): boolean {
    return this.ticked.has(this.keyOf(row));
  }
  mayTick(row: Row): boolean {
    return this.told.canSelect?.(row) ?? true;
  }
  /** Selects or deselects rows. If a row is already selected, its data is updated. */
  tick(rows: readonly Row[], isIn = true): void {
    const ticked = new Map(this.ticked);
    for (const row of rows) {
      if (isIn && this.mayTick(row)) ticked.set(this.keyOf(row), row);
      if (!isIn) ticked.delete(this.keyOf(row));
    }
    this.ticked = ticked;
  }

  searchFor(text: string): void {
    this.search = text;
    this.turnedTo = 1;
  }
  turnTo(page: number): void {
    this.turnedTo = Math.min(Math.max(1, page), this.pages);
  }
  resize(size: number): void {
    this.chosenSize = size;
    this.turnedTo = 1;
  }
  /**
   * Sorts by a column. Without `direction`, each call takes the next step: the column's first direction, then the opposite one, then the
   * original order of the rows. The last step is left out if the list is sorted from the start.
   */
  sortBy(by: string, direction?: SortDirection): void {
    const first = this.columns[by]?.sort ?? 'asc';
    const present = this.sort?.by === by ? this.sort.direction : undefined;
    const isOver = present === opposite(first) && !this.told.sortedBy && !direction;
    this.sort = isOver ? undefined : { by, direction: direction ?? (present === first ? opposite(first) : first) };
    if (!this.told.staysWhenSorted) this.turnedTo = 1;
  }
  showAll(): void {
    this.searchFor('');
    this.filters.clear();
    this.filters.apply();
  }

  applyChange(change: RowChange<Row>): void {
    this.changes = [...this.changes, change];
    if (this.held) this.held = { ...this.held, ...withRowChange(this.held, change, this.told.key) };
    const { add = [], edit = [], remove } = change;
    const gone = new Set(remove);
    this.tick(
      this.selected.filter((row) => gone.has(this.keyOf(row))),
      false,
    );
    this.tick([...edit, ...add].filter(this.isTicked, this));
  }

  /** Loads the rows again. The earlier rows stay until the response arrives, and also if the request fails. */
  async again(): Promise<void> {
    clearTimeout(this.timer);
    this.state = 'loading';
    try {
      if (!this.isReady) {
        const saved = this.told.savedFilters && (await this.answers.take(this.told.savedFilters(this.of)));
        if (saved === OVERTAKEN) return;
        this.setReady(saved);
      }
      const { query } = this;
      const asked = queryPartsOf(query);
      this.followed = asked;
      this.changes = [];
      const answer = await this.answers.take(this.told.load(this.of, recordReads(query, this.read)));
      if (answer !== OVERTAKEN) this.arrive(answer, asked);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  private begin(of: unknown, left: RememberedList | undefined) {
    // The component was only removed for a while, so the list keeps its state.
    if (this.held && isSame(of, this.of)) return void this.again();
    this.answers.end();
    clearTimeout(this.timer);
    this.of = of;
    this.left = left && isSame(of, left.of) ? left : undefined;
    this.held = undefined;
    this.error = undefined;
    this.ticked = new Map();
    this.search = this.left?.search ?? '';
    this.sort = this.left ? this.left.sort : this.firstSort;
    this.turnedTo = this.left?.page ?? 1;
    this.chosenSize = this.left?.size;
    this.topKey = this.left?.at;
    this.openedKey = this.left?.opened;
    this.filters.start();
    this.isReady = false;
    // Without a company, there is nothing to load.
    if (of === undefined)
      Object.assign(this, { state: 'loaded', held: { rows: [], total: 0, layout: undefined, done: new Set(), asked: {} } });
    else void this.again();
  }

  private setReady(saved: Partial<FilterValues<F>> | undefined) {
    this.filters.start(saved);
    if (this.left) {
      this.filters.edit(this.left.filters as FilterValues<F>);
      this.filters.apply();
    }
    // The user hasn't changed anything yet, so the list stays on its page.
    this.followed = queryPartsOf(this.query);
    this.isReady = true;
  }

  /** Loads the rows again if the query has changed in a part that the service handles. */
  private follow(query: Query<F>) {
    const parts = queryPartsOf(query);
    const differing = Object.keys(parts).filter((name) => !isEqual(parts[name], this.followed[name]));
    this.followed = parts;
    if (!this.isReady) return;
    const filters = differing.flatMap((name) => (name.startsWith('filters.') ? name.slice('filters.'.length) : []));
    if (filters.length > 0) this.turnedTo = 1;
    const given = filters.filter((name) => this.filters.table[name]!.kind === 'given');
    // With another period, the earlier rows and the selection don't match the new dates any more.
    if (given.length > 0) this.ticked = new Map();
    if (given.some((name) => this.read.has(`filters.${name}`))) this.held = undefined;
    if (!differing.some((name) => this.read.has(name))) return;
    clearTimeout(this.timer);
    if (differing.includes('search')) this.timer = setTimeout(this.again, pause);
    else void this.again();
  }

  private arrive(answer: readonly Row[] | RowPage<Row>, asked: Record<string, unknown>) {
    const page: RowPage<Row> = Array.isArray(answer) ? { rows: answer } : (answer as RowPage<Row>);
    const came = { rows: page.rows, total: page.total ?? page.rows.length };
    const isPart = came.total > came.rows.length;
    const layout = this.told.extraColumns?.(answer);
    const { read } = this;
    if (import.meta.env.DEV) {
      const columns = { ...this.told.columns, ...layout };
      const { held: former, told } = this;
      const fault = listFaultOf({ rows: came.rows, asked, isPart, columns, filters: this.filters.table, read, former, key: told.key });
      if (fault) throw new IllegalArgumentError(fault);
    }
    const { rows, total } = this.changes.reduce((held, change) => withRowChange(held, change, this.told.key), came);
    this.held = { rows, total, pages: page.pages, layout, done: new Set(read), asked };
    this.state = 'loaded';
    this.error = undefined;
    this.turnedTo = this.page;
    const isAll = !isPart && ![...read].some((name) => name === 'search' || name.startsWith('filters.'));
    if (isAll && this.ticked.size > 0) {
      const keys = new Set(rows.map(this.keyOf, this));
      this.tick(
        this.selected.filter((row) => !keys.has(this.keyOf(row))),
        false,
      );
    }
    // After rows were removed, the page may not exist any more. `load` may also have read a part of the query only after it changed.
    if (this.changedSince(asked).length > 0) void this.again();
  }
  /** Returns the parts of the query that the service handles and that have changed since the request. */
  private changedSince(asked: Held<Row>['asked']): string[] {
    const now = queryPartsOf(this.query);
    return [...this.read].filter((name) => name in asked && !isEqual(now[name], asked[name]));
  }

  private fail(error: unknown) {
    this.state = 'failed';
    this.error = error;
    // The user's role has changed since the rows were loaded, and no longer allows them.
    if (refusalReasonOf(error) === 'notAllowed') Object.assign(this, { held: undefined, ticked: new Map() });
  }

  private get firstSort(): Sort | undefined {
    const { sortedBy: by, columns } = this.told;
    return by === undefined ? undefined : { by, direction: columns[by]?.sort ?? 'asc' };
  }
  private get isPaged(): boolean {
    return this.held?.done.has('page') ?? false;
  }
  /** The loaded rows that match the search and the filters, in the right order. */
  private get found(): readonly Row[] {
    const { held, columns, search, sort } = this;
    if (!held) return [];
    let rows = held.rows;
    for (const [name, wanted] of Object.entries(this.filters.applied)) {
      const isOurs = !held.done.has(`filters.${name}`) && this.filters.table[name]!.kind !== 'given';
      if (isOurs) rows = filtered(rows, name, wanted, columns[name]);
    }
    if (search && !held.done.has('search')) rows = searched(rows, search, columns);
    if (sort && !held.done.has('sort')) rows = sorted(rows, sort, columns[sort.by], inject(LocaleService).getLocaleId());
    return rows;
  }
}

/** Adds a text to each filter that has none: the text of the column with the same name. */
const named = <F extends FilterTable>(filters: F, columns: Columns<any>) =>
  mapValues(filters as FilterTable, (filter, name) => ({ ...filter, text: filter.text ?? columns[name]?.text })) as F;

const about = (of: unknown) => (of instanceof ClientSelectionItem ? of.caid : of);
const isSame = (one: unknown, other: unknown) => isEqual(about(one), about(other));
