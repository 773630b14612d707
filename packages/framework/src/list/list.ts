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
import {
  type CheckedColumns,
  type Column,
  type Columns,
  type KnownColumnMembers,
  opposite,
  type SortDirection,
} from './columns';
import type { ListOptions, RowPage } from './list-options';
import { filtered, searched, sorted } from './narrowing';
import {
  filterNameOf,
  filterPart,
  isFilterPart,
  isNarrowingPart,
  type Query,
  queryPartsOf,
  recordReads,
  type Sort,
} from './query';
import { listFaultOf } from './refused';
import { type RememberedList, recallList, rememberList } from './remembered';
import { type RowChange, withRowChange } from './row-change';

export type { Column, Columns, ListOptions, Query, RowChange, RowPage, Sort };

/** The page size in requests to services that return pages, if the list doesn't set one. */
const defaultPageSize = 50;
/** How long the user has to stop typing before the service is searched, in milliseconds. */
const typingPause = 300;

/**
 * A list of records that the user can search, sort and filter. The component creates it with
 * `useController`, and `QelList` draws it.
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
    options: ListOptions<Row, C, F, Of, Answer> & { columns: KnownColumnMembers<C> },
  ): List<Row, F> =>
    new List(options as unknown as ConstructorParameters<typeof List<Row, F>>[0]);

/** The last response, with the changes that were made since. */
interface Loaded<Row> {
  rows: readonly Row[];
  total: number;
  pages?: number;
  extraColumns: Columns<Row> | undefined;
  /** The names of the parts of the query that the service has handled, such as "sort". */
  handledParts: ReadonlySet<string>;
  /** The query for which these rows were loaded. */
  queryParts: Readonly<Record<string, unknown>>;
}

export class List<Row, F extends FilterTable = FilterTable> {
  readonly filters: Filters<F>;
  state: 'loading' | 'loaded' | 'failed' = 'loading';
  /** The error of the last request. The rows stay, unless the user has lost access to them. */
  error: unknown = undefined;
  search = '';
  sort: Sort | undefined = undefined;
  /**
   * The key of the row in the middle of the screen. The list scrolls to it when the user comes
   * back. Undefined at the top of the list.
   */
  topKey: string | undefined = undefined;
  openedKey: string | undefined = undefined;

  private loadedData: Loaded<Row> | undefined = undefined;
  private ticked: ReadonlyMap<string, Row> = new Map();
  private requestedPage = 1;
  private chosenSize: number | undefined = undefined;
  private subject: unknown = undefined;
  private remembered: RememberedList | undefined = undefined;
  /** True once the user's saved filters are loaded. */
  private isReady = false;
  private readonly readParts = new Set<string>();
  private lastParts: Record<string, unknown> = {};
  /** The changes since the last request was sent. Its response may not contain them. */
  private changes: readonly RowChange<Row>[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;
  private readonly answers = latestCallGuard();

  constructor(private readonly options: ListOptions<Row, Columns<Row>, F, any, any>) {
    const { sortedBy, columns } = options;
    if (sortedBy && !columns[sortedBy]?.sort)
      throw new IllegalArgumentError(`Nobody says how the column "${sortedBy}" is sorted.`);
    this.filters = new Filters(named(options.filters ?? ({} as F), columns), options.check);
    observed(this, { openedKey: false });
  }

  connect(place: Place) {
    const { subject, remember: name, follows, onChange } = this.options;
    // Without a company, there is nothing to load.
    const reloadIfStarted = () => {
      if (this.subject !== undefined) void this.reload();
    };
    const remember = () => {
      if (!name || !this.isReady) return;
      const { search, sort, page, chosenSize: size, topKey, openedKey, filters } = this;
      rememberList(place, name, {
        of: idOf(this.subject),
        search,
        sort,
        page,
        size,
        at: topKey,
        opened: openedKey,
        filters: filters.applied,
      });
    };
    return [
      reaction(
        () => (subject ? subject() : place.company),
        (current) => this.startWith(current, recallList(place, name)),
        { fireImmediately: true, equals: isSame },
      ),
      reaction(
        () => this.query,
        (query) => {
          this.reloadIfNecessary(query);
          // The browser's back button can remove the page before the list could save its state.
          remember();
        },
      ),
      follows ? onChanges(follows, reloadIfStarted) : undefined,
      onChange?.(reloadIfStarted),
      () => {
        this.answers.end();
        clearTimeout(this.timer);
        remember();
      },
    ];
  }

  keyOf(row: Row): string {
    return this.options.key(row);
  }

  get canTick(): boolean {
    return this.options.select === 'many';
  }
  /** Returns whether no rows have been loaded yet. */
  get isNew(): boolean {
    return !this.loadedData;
  }
  /** An object that changes with every response and every change of the rows. */
  get source(): object | undefined {
    return this.loadedData;
  }
  /**
   * Returns whether the rows were loaded for another search or other filters. Until the new
   * response arrives, the number of matches is unknown.
   */
  get isOutdated(): boolean {
    return (
      this.loadedData !== undefined &&
      this.changedSince(this.loadedData.queryParts).some(isNarrowingPart)
    );
  }
  /**
   * Returns whether another page or order is being loaded. Until then, the earlier rows are still
   * shown.
   */
  get isTurning(): boolean {
    return (
      this.loadedData !== undefined && this.changedSince(this.loadedData.queryParts).length > 0
    );
  }
  /** Returns whether a search or a filter is active, which can be the reason for an empty list. */
  get isFiltered(): boolean {
    return this.search !== '' || this.filters.active.length > 0;
  }
  get columns(): Columns<Row> {
    const columns = { ...this.options.columns, ...this.loadedData?.extraColumns };
    return mapValues(columns, (column, name): Column<Row> => {
      const filter = this.filters.table[name];
      const align = column.money ? 'end' : undefined;
      const texts = filter?.kind === 'options' ? filter.texts : undefined;
      return { align, texts, ...column };
    });
  }

  get query(): Query<F> {
    const { page, sort, search, filters } = this;
    return { page, size: this.size ?? defaultPageSize, sort, search, filters: filters.applied };
  }
  /** The number of rows that match the search and the filters, on all pages. */
  get total(): number {
    return this.isPaged ? this.loadedData!.total : this.matchingRows.length;
  }
  /** The number of rows before the list itself applies the search and the filters. */
  get unfilteredTotal(): number {
    return this.loadedData?.total ?? 0;
  }
  /** Returns whether the list has a search field. */
  get isSearchable(): boolean {
    const { minRowsForSearch = 0 } = this.options;
    const hasSearchedColumn = Object.values(this.columns).some(({ search }) => search);
    const isLongEnough = this.unfilteredTotal >= minRowsForSearch;
    return hasSearchedColumn && (isLongEnough || this.search !== '');
  }
  get pages(): number {
    if (this.loadedData?.pages) return this.loadedData.pages;
    if (!this.isPaged && !this.size) return 1;
    const pageSize = this.size ?? defaultPageSize;
    return Math.max(1, Math.ceil(this.total / pageSize));
  }
  /**
   * The page sizes that users can choose from, if the list is long enough for this to make a
   * difference.
   */
  get sizes(): readonly number[] | undefined {
    const { sizes } = this.options;
    return sizes && this.total > Math.min(...sizes) ? sizes : undefined;
  }
  get size(): number | undefined {
    return this.chosenSize ?? this.options.size;
  }
  get page(): number {
    return this.loadedData ? Math.min(this.requestedPage, this.pages) : this.requestedPage;
  }
  get rows(): readonly Row[] {
    const { size } = this;
    if (this.isPaged || !size) return this.matchingRows;
    const start = (this.page - 1) * size;
    return this.matchingRows.slice(start, start + size);
  }

  /**
   * The selected rows, on all pages and whatever the filters are. Each is the version that the user
   * has selected, so that actions use the data that the user has seen.
   */
  get selected(): readonly Row[] {
    return [...this.ticked.values()];
  }
  get hiddenTickedCount(): number {
    const shown = new Set(this.rows.map(this.keyOf, this));
    return [...this.ticked.keys()].filter((key) => !shown.has(key)).length;
  }
  /**
   * All rows on all pages that match and can be selected. Empty if the service returns pages,
   * because the other rows aren't loaded.
   */
  get tickable(): readonly Row[] {
    return this.isPaged ? [] : this.matchingRows.filter(this.mayTick, this);
  }
  isTicked(row: Row): boolean {
    return this.ticked.has(this.keyOf(row));
  }
  mayTick(row: Row): boolean {
    return this.options.canSelect?.(row) ?? true;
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
    this.requestedPage = 1;
  }
  turnTo(page: number): void {
    this.requestedPage = Math.min(Math.max(1, page), this.pages);
  }
  resize(size: number): void {
    this.chosenSize = size;
    this.requestedPage = 1;
  }
  /**
   * Sorts by a column. Without `direction`, each call takes the next step: the column's first
   * direction, then the opposite one, then the original order of the rows. The last step is left
   * out if the list is sorted from the start.
   */
  sortBy(by: string, direction?: SortDirection): void {
    this.sort = direction ? { by, direction } : this.nextSort(by);
    if (!this.options.staysWhenSorted) this.requestedPage = 1;
  }
  private nextSort(by: string): Sort | undefined {
    const firstDirection = this.columns[by]?.sort ?? 'asc';
    const secondDirection = opposite(firstDirection);
    const currentDirection = this.sort?.by === by ? this.sort.direction : undefined;
    if (currentDirection === firstDirection) return { by, direction: secondDirection };
    if (currentDirection === secondDirection && !this.options.sortedBy) return undefined;
    return { by, direction: firstDirection };
  }
  showAll(): void {
    this.searchFor('');
    this.filters.clear();
    this.filters.apply();
  }

  applyChange(change: RowChange<Row>): void {
    this.changes = [...this.changes, change];
    if (this.loadedData)
      this.loadedData = {
        ...this.loadedData,
        ...withRowChange(this.loadedData, change, this.options.key),
      };
    const { add = [], edit = [], remove } = change;
    const removedKeys = new Set(remove);
    const removedRows = this.selected.filter((row) => removedKeys.has(this.keyOf(row)));
    this.tick(removedRows, false);
    const newVersions = [...edit, ...add].filter(this.isTicked, this);
    this.tick(newVersions);
  }

  /**
   * Loads the rows again. The earlier rows stay until the response arrives, and also if the request
   * fails.
   */
  async reload(): Promise<void> {
    clearTimeout(this.timer);
    this.state = 'loading';
    try {
      if (!this.isReady) {
        const saved =
          this.options.savedFilters &&
          (await this.answers.take(this.options.savedFilters(this.subject)));
        if (saved === OVERTAKEN) return;
        this.startFilters(saved);
      }
      const { query } = this;
      const requestedParts = queryPartsOf(query);
      this.lastParts = requestedParts;
      this.changes = [];
      const answer = await this.answers.take(
        this.options.load(this.subject, recordReads(query, this.readParts)),
      );
      if (answer !== OVERTAKEN) this.takeAnswer(answer, requestedParts);
    } catch (error) {
      Tracker.errors.log(error);
      this.fail(error);
    }
  }

  private startWith(subject: unknown, remembered: RememberedList | undefined) {
    // The component was only removed for a while, so the list keeps its state.
    if (this.loadedData && isSame(subject, this.subject)) {
      void this.reload();
      return;
    }
    this.answers.end();
    clearTimeout(this.timer);
    this.subject = subject;
    this.remembered = remembered && isSame(subject, remembered.of) ? remembered : undefined;
    this.loadedData = undefined;
    this.error = undefined;
    this.ticked = new Map();
    this.search = this.remembered?.search ?? '';
    this.sort = this.remembered ? this.remembered.sort : this.firstSort;
    this.requestedPage = this.remembered?.page ?? 1;
    this.chosenSize = this.remembered?.size;
    this.topKey = this.remembered?.at;
    this.openedKey = this.remembered?.opened;
    this.filters.start();
    this.isReady = false;
    if (subject !== undefined) {
      void this.reload();
      return;
    }
    // Without a company, there is nothing to load.
    this.state = 'loaded';
    this.loadedData = {
      rows: [],
      total: 0,
      extraColumns: undefined,
      handledParts: new Set(),
      queryParts: {},
    };
  }

  private startFilters(saved: Partial<FilterValues<F>> | undefined) {
    this.filters.start(saved);
    if (this.remembered) {
      this.filters.edit(this.remembered.filters as FilterValues<F>);
      this.filters.apply();
    }
    // The user hasn't changed anything yet, so the list stays on its page.
    this.lastParts = queryPartsOf(this.query);
    this.isReady = true;
  }

  /** Loads the rows again if the query has changed in a part that the service handles. */
  private reloadIfNecessary(query: Query<F>) {
    const parts = queryPartsOf(query);
    const changedParts = Object.keys(parts).filter(
      (part) => !isEqual(parts[part], this.lastParts[part]),
    );
    this.lastParts = parts;
    if (!this.isReady) return;
    const changedFilters = changedParts.filter(isFilterPart);
    if (changedFilters.length > 0) this.requestedPage = 1;
    const changedGivenFilters = changedFilters.filter(
      (part) => this.filters.table[filterNameOf(part)]!.kind === 'given',
    );
    // With another period, the earlier rows and the selection don't match the new dates any more.
    if (changedGivenFilters.length > 0) this.ticked = new Map();
    if (changedGivenFilters.some((part) => this.readParts.has(part))) this.loadedData = undefined;
    const isServiceNeeded = changedParts.some((part) => this.readParts.has(part));
    if (!isServiceNeeded) return;
    clearTimeout(this.timer);
    if (changedParts.includes('search')) this.timer = setTimeout(this.reload, typingPause);
    else void this.reload();
  }

  private takeAnswer(
    answer: readonly Row[] | RowPage<Row>,
    requestedParts: Record<string, unknown>,
  ) {
    const page: RowPage<Row> = Array.isArray(answer) ? { rows: answer } : (answer as RowPage<Row>);
    const received = { rows: page.rows, total: page.total ?? page.rows.length };
    const isPart = received.total > received.rows.length;
    const extraColumns = this.options.extraColumns?.(answer);
    const { readParts } = this;
    if (import.meta.env.DEV) {
      const fault = listFaultOf({
        rows: received.rows,
        queryParts: requestedParts,
        isPart,
        columns: { ...this.options.columns, ...extraColumns },
        filters: this.filters.table,
        readParts,
        previous: this.loadedData,
        key: this.options.key,
      });
      if (fault) throw new IllegalArgumentError(fault);
    }
    let current = received;
    for (const change of this.changes) current = withRowChange(current, change, this.options.key);
    const { rows, total } = current;
    this.loadedData = {
      rows,
      total,
      pages: page.pages,
      extraColumns,
      handledParts: new Set(readParts),
      queryParts: requestedParts,
    };
    this.state = 'loaded';
    this.error = undefined;
    this.requestedPage = this.page;
    const hasAllRows = !isPart && ![...readParts].some(isNarrowingPart);
    if (hasAllRows && this.ticked.size > 0) {
      const keys = new Set(rows.map(this.keyOf, this));
      const missingRows = this.selected.filter((row) => !keys.has(this.keyOf(row)));
      this.tick(missingRows, false);
    }
    // After rows were removed, the page may not exist any more. `load` may also have read a part of
    // the query only after it changed.
    if (this.changedSince(requestedParts).length > 0) void this.reload();
  }
  /**
   * Returns the parts of the query that the service handles and that have changed since the
   * request.
   */
  private changedSince(requestedParts: Loaded<Row>['queryParts']): string[] {
    const currentParts = queryPartsOf(this.query);
    return [...this.readParts].filter(
      (part) => part in requestedParts && !isEqual(currentParts[part], requestedParts[part]),
    );
  }

  private fail(error: unknown) {
    this.state = 'failed';
    this.error = error;
    // The user's role has changed since the rows were loaded, and no longer allows them.
    if (refusalReasonOf(error) !== 'notAllowed') return;
    this.loadedData = undefined;
    this.ticked = new Map();
  }

  private get firstSort(): Sort | undefined {
    const { sortedBy: by, columns } = this.options;
    return by === undefined ? undefined : { by, direction: columns[by]?.sort ?? 'asc' };
  }
  private get isPaged(): boolean {
    return this.loadedData?.handledParts.has('page') ?? false;
  }
  /** The loaded rows that match the search and the filters, in the right order. */
  private get matchingRows(): readonly Row[] {
    const { loadedData, columns, search, sort } = this;
    if (!loadedData) return [];
    let rows = loadedData.rows;
    for (const [name, wanted] of Object.entries(this.filters.applied)) {
      const isHandled =
        loadedData.handledParts.has(filterPart(name)) || this.filters.table[name]!.kind === 'given';
      if (!isHandled) rows = filtered(rows, name, wanted, columns[name]);
    }
    if (search && !loadedData.handledParts.has('search')) rows = searched(rows, search, columns);
    if (sort && !loadedData.handledParts.has('sort'))
      rows = sorted(rows, sort, columns[sort.by], inject(LocaleService).getLocaleId());
    return rows;
  }
}

/** Adds a text to each filter that has none: the text of the column with the same name. */
const named = <F extends FilterTable>(filters: F, columns: Columns<any>) =>
  mapValues(filters as FilterTable, (filter, name) => ({
    ...filter,
    text: filter.text ?? columns[name]?.text,
  })) as F;

/** Returns the id of a company. Any other subject is returned unchanged. */
const idOf = (subject: unknown) =>
  subject instanceof ClientSelectionItem ? subject.caid : subject;
const isSame = (one: unknown, other: unknown) => isEqual(idOf(one), idOf(other));
