import { PagedList } from '@vandrel/core/paged-list';
import { actionBound, computed, makeObservable, observable, observableRef } from 'mobx';

export interface PaginationOptions {
  /** Id of an element that comes into view when somebody turns the page. */
  scrollTo?: string;
  onPageChange?(page: number, previous: number): void;
}

/** A list shown a page at a time, which views can observe. */
export class PaginationService<T = any> extends PagedList<T> {
  constructor(pageSize: number, { scrollTo, onPageChange }: PaginationOptions = {}) {
    super(pageSize, (page, previous) => {
      if (scrollTo) document.getElementById(scrollTo)?.scrollIntoView();
      onPageChange?.(page, previous);
    });
    makeObservable<this, 'turnedTo'>(this, {
      collection: observableRef,
      filter: observableRef,
      pageSize: observable,
      turnedTo: observable,
      matches: computed,
      endIndex: computed,
      page: computed,
      items: computed,
      setCollection: actionBound,
      setFilter: actionBound,
      goToPage: actionBound,
      nextPage: actionBound,
      previousPage: actionBound,
    });
  }
}
