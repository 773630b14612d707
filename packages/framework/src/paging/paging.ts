import { observed } from '../observed/observed';

export interface PaginationOptions {
  /** The id of an element to scroll to when the user opens another page. */
  scrollTo?: string;
  /**
   * Called when the user opens another page, but not when a new list or filter changes the page.
   */
  onPageChange?(page: number, previous: number): void;
}

/**
 * Divides rows that are already loaded into pages, and filters them. Page numbers start at 1. Use
 * it with `QelPaginationControls`. If a service returns the rows in pages, use `list` or `pages`
 * instead.
 */
export class PaginationService<T = any> {
  collection: readonly T[] = [];
  filter: ((item: T) => boolean) | undefined = undefined;
  private requestedPage = 1;

  constructor(
    public pageSize: number,
    private readonly options: PaginationOptions = {},
  ) {
    observed(this);
  }

  /** The rows that match the filter, on all pages. */
  get matches(): readonly T[] {
    return this.filter ? this.collection.filter(this.filter) : this.collection;
  }
  /** The number of pages. An empty list has one. */
  get pages(): number {
    return Math.max(1, Math.ceil(this.matches.length / this.pageSize));
  }
  /** The current page. If the list becomes shorter, this is the last page at most. */
  get page(): number {
    return Math.min(this.requestedPage, this.pages);
  }
  get items(): readonly T[] {
    return this.matches.slice((this.page - 1) * this.pageSize, this.page * this.pageSize);
  }

  /** Replaces the rows. The list stays on the same page by default. */
  setCollection(items: readonly T[], page = this.page): void {
    this.collection = items;
    this.requestedPage = atLeastOne(page);
  }
  /** Sets the filter and returns to the first page. Without a filter, all rows are shown. */
  setFilter(filter?: (item: T) => boolean): void {
    this.filter = filter;
    this.requestedPage = 1;
  }

  turnTo(page: number): void {
    const previous = this.page;
    this.requestedPage = Math.min(atLeastOne(page), this.pages);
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
