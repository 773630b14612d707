import { observed } from '../observed/observed';

export interface PaginationOptions {
  /** Id of an element that comes into view when somebody turns the page. */
  scrollTo?: string;
  /** Hears of pages that somebody turns, not of those that a new list or filter brings. */
  onPageChange?(page: number, previous: number): void;
}

/**
 * What is at hand already, shown a page at a time, and of it only what a filter lets through. Pages count from 1.
 * `QelPaginationControls` turns them. Rows that a service keeps are for `list`, or for `pages`.
 */
export class PaginationService<T = any> {
  collection: readonly T[] = [];
  filter: ((item: T) => boolean) | undefined = undefined;
  private turnedTo = 1;

  constructor(
    public pageSize: number,
    private readonly options: PaginationOptions = {},
  ) {
    observed(this);
  }

  /** What the filter lets through, of all pages. */
  get matches(): readonly T[] {
    return this.filter ? this.collection.filter(this.filter) : this.collection;
  }
  /** The number of pages; an empty list has one. */
  get pages(): number {
    return Math.max(1, Math.ceil(this.matches.length / this.pageSize));
  }
  /** Never beyond the last page, however short the list has become. */
  get page(): number {
    return Math.min(this.turnedTo, this.pages);
  }
  get items(): readonly T[] {
    return this.matches.slice((this.page - 1) * this.pageSize, this.page * this.pageSize);
  }

  /** Keeps the page unless another is given. */
  setCollection(items: readonly T[], page = this.page): void {
    this.collection = items;
    this.turnedTo = atLeastOne(page);
  }
  /** Goes back to the first page. Without a filter everything is shown. */
  setFilter(filter?: (item: T) => boolean): void {
    this.filter = filter;
    this.turnedTo = 1;
  }

  turnTo(page: number): void {
    const previous = this.page;
    this.turnedTo = Math.min(atLeastOne(page), this.pages);
    if (this.page === previous) return;
    const { scrollTo, onPageChange } = this.options;
    if (scrollTo) document.getElementById(scrollTo)?.scrollIntoView();
    onPageChange?.(this.page, previous);
  }
  resize(pageSize: number): void {
    this.pageSize = pageSize;
    this.turnTo(1);
  }
}

const atLeastOne = (page: number) => Math.max(1, Math.floor(page) || 1);
